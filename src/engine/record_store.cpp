#include "engine/record_store.h"

#include "engine/application.h"
#include "engine/disk.h"
#include "engine/log.h"
#include "engine/record_database.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace files = std::filesystem;

static constexpr int pauseBeforeRetry = 1000;          // milliseconds
static constexpr const char* asideFile = "Unreadable"; // the file name under which SetAside() saves its copies

RecordStore::RecordStore(std::string name, int layout, bool isInUse)
    : name(std::move(name)), layout(layout), inUse(isInUse)
{
    inUse ? SetInaccessible("another process is using them") : Read();
}

RecordStore::~RecordStore() = default;

void RecordStore::Save(const std::string& file, const std::string& tag, std::string record)
{
    const auto [found, isNew] = keys[file].try_emplace(tag, lastKey + 1);
    if (isNew) records[++lastKey] = {file, tag, {}};
    records[found->second].text = std::move(record);
    changed.push_back(found->second);
}

const std::string* RecordStore::Load(const std::string& file, const std::string& tag) const
{
    const auto tags = keys.find(file);
    if (tags == keys.end()) return nullptr;
    const auto key = tags->second.find(tag);
    return key == tags->second.end() ? nullptr : &records.at(key->second).text;
}

void RecordStore::Delete(const std::string& file, const std::string& tag)
{
    if (!Load(file, tag)) return;
    changed.push_back(keys[file][tag]);
    Forget(file, tag);
}

void RecordStore::SetAside(const std::string& file, const std::string& tag)
{
    const std::string* record = Load(file, tag);
    if (!record) return;
    const std::string name = file + "?tag=" + tag;
    const std::string* known = Load(asideFile, name);
    if (!known || *known != *record) {
        Save(damageFile, "", "");
        Save(asideFile, name, std::string(*record));
    }
    Forget(file, tag);
}

void RecordStore::Forget(const std::string& file, const std::string& tag)
{
    if (!Load(file, tag)) return;
    Keys& tags = keys[file];
    records.erase(tags[tag]);
    tags.erase(tag);
    if (tags.empty()) keys.erase(file);
}

std::vector<std::string> RecordStore::Tags(const std::string& file) const
{
    std::vector<std::int64_t> order;
    if (const auto tags = keys.find(file); tags != keys.end())
        for (const auto& [tag, key] : tags->second) order.push_back(key);
    std::sort(order.begin(), order.end());
    std::vector<std::string> list;
    for (const std::int64_t key : order) list.push_back(records.at(key).tag);
    return list;
}

bool RecordStore::Write(bool isPatient)
{
    if (changed.empty() || inaccessible) return true;
    // Each failed attempt takes time, which mustn't slow down every frame.
    if (isPatient && isFailing && sinceFailure.Milliseconds() < pauseBeforeRetry) return false;
    bool isWritten = (database || Open()) && WriteChanges();
    if (!isWritten) {
        // Closing the database undoes the unfinished transaction. The next attempt opens it again.
        const std::string problem = database->problem;
        const bool isMalformed = database->isMalformed();
        database.reset();
        isWritten = isMalformed && ReplaceDamaged(problem);
        if (!isWritten && !isFailing) Log::Error("Saves not written, will try again: " + name + ": " + problem);
    }
    if (isWritten) changed.clear();
    if (isWritten && isFailing) Log::Info("Saves written again: " + name);
    isFailing = !isWritten;
    sinceFailure.Restart();
    return isWritten;
}

bool RecordStore::Sync()
{
    return !database || database->MoveLog();
}

std::string RecordStore::Path() const
{
    return Application::DataFolder() + "/" + name;
}

std::string RecordStore::Aside(int number) const
{
    return Path() + ".unreadable-" + std::to_string(number);
}

int RecordStore::CountAside() const
{
    std::error_code error;
    int count = 0;
    while (files::exists(Aside(count + 1), error)) ++count;
    return count;
}

void RecordStore::Read()
{
    std::error_code error;
    FinishReplacement();
    if (!files::exists(Path(), error)) {
        if (error)
            SetInaccessible(error.message());
        else if (files::exists(NewPath(), error)) // a new database would hide this copy forever
            SetInaccessible("its repaired copy cannot be renamed");
        return;
    }
    database = std::make_unique<RecordDatabase>();
    const bool isRead = database->Open(Path()) && ReadFrom(*database);
    if (RefuseLaterVersion()) return;
    const bool isIntact = isRead && database->CheckIntegrity();
    if (isIntact && database->TakeLog(Path())) return;
    const std::string problem = database->problem;
    const bool isMalformed = database->isMalformed();
    inUse = database->isLockedByOther();
    database.reset();
    if (isMalformed) {
        // If only the write-ahead log is damaged, reads everything again, with the changes in the log that SQLite
        // skipped.
        if (isIntact) Clear();
        ReadPageByPage();
        if (RefuseLaterVersion()) return;
        Save(damageFile, "", "");
        if (ReplaceDamaged(problem)) return changed.clear();
        Clear();
        return SetInaccessible("damaged, and there is no room for what can still be read: " + problem);
    }
    Clear();
    if (!inUse && ReadCopy()) return RefuseLaterVersion() ? void() : Log::Warning("Saves can only be read: " + name);
    Clear();
    SetInaccessible(problem);
}

void RecordStore::MarkAllChanged()
{
    for (const auto& [key, record] : records) changed.push_back(key);
}

void RecordStore::Clear()
{
    records.clear();
    keys.clear();
    changed.clear();
    lastKey = 0;
}

bool RecordStore::ReadFrom(RecordDatabase& source)
{
    // A damaged database can have several versions of a record. The one with the highest key is the latest.
    return source.ReadAll([this](RecordDatabase::Row row) {
        if (const auto tags = keys.find(row.file); tags != keys.end())
            if (const auto known = tags->second.find(row.tag); known != tags->second.end() && known->second >= row.key)
                return;
        Forget(row.file, row.tag);
        while (records.contains(row.key)) ++row.key; // the damage may have changed the key of a record
        if (!row.isIntact) changed.push_back(row.key);
        lastKey = std::max(lastKey, row.key);
        keys[row.file][row.tag] = row.key;
        records[row.key] = {std::move(row.file), std::move(row.tag), std::move(row.text)};
    });
}

// Reads the records that SQLite can't find any more. The first page is the same in all saves, so it's replaced by the
// first page of a new database. The second page leads to all others. If it is damaged, each other page is put in its
// place in turn, and read as if it were the only page with records.
void RecordStore::ReadPageByPage()
{
    constexpr char pageOfRecords = 13, pageOfLinks = 5; // the first byte of a page is its type
    constexpr int pageSize = RecordDatabase::pageSize;
    const std::string damaged = RecordDatabase::ReadPages(Path());
    const std::size_t count = damaged.size() / pageSize;
    if (count < 2) return;
    std::string pages = damaged.substr(0, count * pageSize);
    pages.replace(0, pageSize, RecordDatabase::NewPages(), 0, pageSize);
    for (int i = 0; i < 4; ++i) pages[28 + i] = static_cast<char>(count >> (24 - 8 * i));
    std::int64_t budget = RecordDatabase::ReadingBudget(pages.size()); // for all pages together
    // Returns whether the page is intact.
    const auto read = [&](std::size_t page, bool isQuick) {
        pages.replace(pageSize, pageSize, damaged, page * pageSize, pageSize);
        RecordDatabase source;
        if (!source.OpenPages(pages)) return false;
        source.readingBudget = budget;
        if (isQuick) source.longestGap = 1;
        const bool isIntact = ReadFrom(source);
        budget = source.readingBudget;
        return isIntact;
    };
    read(1, false);
    if (!records.empty() && damaged[pageSize] == pageOfLinks) return;
    // Reads the intact pages first, because the search for records behind damage takes most of the budget.
    std::vector<std::size_t> damagedPages;
    for (std::size_t page = 2; page < count && budget > 0; ++page)
        if (damaged[page * pageSize] == pageOfRecords && !read(page, true)) damagedPages.push_back(page);
    for (const std::size_t page : damagedPages)
        if (budget > 0) read(page, false);
}

// SQLite has to create a log next to a database even to read it. If that is impossible, this function reads a copy in
// memory.
bool RecordStore::ReadCopy()
{
    std::error_code error;
    if (!files::is_regular_file(Path(), error) || !std::ifstream(Path())) return false;
    std::string pages = RecordDatabase::ReadPages(Path());
    RecordDatabase source;
    return source.OpenPages(pages) && ReadFrom(source);
}

bool RecordStore::RefuseLaterVersion()
{
    const std::string* written = Load(layoutFile, "");
    if (layout == 0 || !written || std::atoi(written->c_str()) <= layout) return false;
    database.reset();
    Clear();
    ofLaterVersion = true;
    SetInaccessible("a later version of the game has written them");
    return true;
}

void RecordStore::SetInaccessible(const std::string& reason)
{
    inaccessible = true;
    Log::Error("Saves cannot be opened and are left alone: " + name + ": " + reason);
}

// Writes all records to a new database, then renames the damaged one and puts the new one in its place. The damaged one
// stays as it is until the new one is complete, so nothing is lost if the game is killed or the disk is full.
bool RecordStore::ReplaceDamaged(const std::string& problem)
{
    std::error_code error;
    RemoveNew();
    MarkAllChanged();
    database = std::make_unique<RecordDatabase>();
    const bool isWhole = database->Open(NewPath()) && WriteChanges() && database->MoveLog();
    database.reset();
    const std::string aside = Aside(CountAside() + 1);
    if (isWhole) files::rename(Path(), aside, error);
    if (!isWhole || error) {
        RemoveNew();
        return false;
    }
    FinishReplacement();
    Log::Error("Damaged saves are kept as " + aside + ": " + problem);
    return true;
}

void RecordStore::RemoveNew()
{
    std::error_code error;
    for (const char* end : {"", "-wal"}) files::remove(NewPath() + end, error);
}

// Gives the new database its final name, after ReplaceDamaged() has renamed the damaged one. Also renames the damaged
// database's log. Called again at the next start, in case the game was killed between these steps.
void RecordStore::FinishReplacement()
{
    std::error_code error;
    if (files::exists(Path(), error) || !files::exists(NewPath(), error)) return;
    files::rename(Path() + "-wal", Aside(CountAside()) + "-wal", error);
    Disk::MoveDurably(NewPath(), Path());
}

bool RecordStore::Open()
{
    std::error_code error;
    files::create_directories(files::path(Path()).parent_path(), error);
    // Don't use exists(): it also returns false after a disk error. Then Open() would delete the log of a database that
    // is still there.
    const bool isNew = files::status(Path(), error).type() == files::file_type::not_found;
    database = std::make_unique<RecordDatabase>();
    if (!database->Open(Path(), isNew)) return false;
    if (isNew) MarkAllChanged();
    return true;
}

bool RecordStore::WriteChanges()
{
    if (const std::string* written = Load(layoutFile, "");
        layout > 0 && (!written || *written != std::to_string(layout)))
        Save(layoutFile, "", std::to_string(layout));
    std::sort(changed.begin(), changed.end());
    changed.erase(std::unique(changed.begin(), changed.end()), changed.end());
    if (!database->Begin()) return false;
    for (const std::int64_t key : changed) {
        const auto found = records.find(key);
        const bool done = found == records.end()
                              ? database->Remove(key)
                              : database->Replace(key, found->second.file, found->second.tag, found->second.text);
        if (!done) return false;
    }
    return database->End();
}
