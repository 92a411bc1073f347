/*
 * Holds all records of a store in memory, numbered by place, with an index from file and tag to
 * that number, and carries changes to one database. Save and Delete work on memory and note the
 * place in `changed`; Write sends the noted places in one transaction and forgets them only when
 * it succeeds. The constructor reads everything first. Damaged saves are salvaged, moved aside and
 * written anew, while those that cannot be opened or come from a later layout are refused, after
 * which Write leaves the disk alone.
 */
#include "platform/record_store.h"

#include "platform/application.h"
#include "platform/log.h"
#include "platform/record_database.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace files = std::filesystem;

static constexpr int pauseBeforeRetry = 1000;          // milliseconds
static constexpr const char* asideFile = "Unreadable"; // holds a copy of each record that its reader has refused

RecordStore::RecordStore(std::string name, int layout) : name(std::move(name)), layout(layout)
{
    Read();
}

RecordStore::~RecordStore() = default;

void RecordStore::Save(const std::string& file, const std::string& tag, std::string record)
{
    // A known tag keeps its place and a new one gets the next: with lastPlace 7 it becomes 8,
    // however often it is saved again.
    const auto [found, isNew] = places[file].try_emplace(tag, lastPlace + 1);
    if (isNew) records[++lastPlace] = {file, tag, {}};
    records[found->second].text = std::move(record);
    changed.push_back(found->second);
}

// The pointer leads into the store itself, so it must not be used after that record is deleted or
// set aside.
const std::string* RecordStore::Load(const std::string& file, const std::string& tag) const
{
    const auto tags = places.find(file);
    if (tags == places.end()) return nullptr;
    const auto place = tags->second.find(tag);
    return place == tags->second.end() ? nullptr : &records.at(place->second).text;
}

void RecordStore::Delete(const std::string& file, const std::string& tag)
{
    if (!Load(file, tag)) return;
    // Noted before Forget erases the number from the index. A noted place without a record is what
    // WriteChanges takes for a deletion.
    changed.push_back(places[file][tag]);
    Forget(file, tag);
}

void RecordStore::SetAside(const std::string& file, const std::string& tag)
{
    const std::string* record = Load(file, tag);
    if (!record) return;
    const std::string name = file + "?tag=" + tag;
    const std::string* known = Load(asideFile, name);
    // The refused row is not noted as changed, so a later start may read and refuse it again. An
    // equal copy is then already there, and neither a second one nor the mark of damage is needed.
    if (!known || *known != *record) {
        damaged = true;
        Save(asideFile, name, std::string(*record));
    }
    Forget(file, tag);
}

void RecordStore::Forget(const std::string& file, const std::string& tag)
{
    if (!Load(file, tag)) return;
    Places& tags = places[file];
    records.erase(tags[tag]);
    tags.erase(tag);
    // No file stays in the index without tags.
    if (tags.empty()) places.erase(file);
}

std::vector<std::string> RecordStore::Tags(const std::string& file) const
{
    std::vector<std::int64_t> order;
    if (const auto tags = places.find(file); tags != places.end())
        for (const auto& [tag, place] : tags->second) order.push_back(place);
    // By place, which is the order in which the tags were first saved, whatever order the index
    // has.
    std::sort(order.begin(), order.end());
    std::vector<std::string> list;
    for (const std::int64_t place : order) list.push_back(records.at(place).tag);
    return list;
}

bool RecordStore::Write(bool isPatient)
{
    if (changed.empty() || inaccessible) return true;
    // The layout number travels with the first real change; a store without changes is not written
    // just for its sake.
    if (const std::string* written = Load(layoutFile, "");
        layout > 0 && (!written || *written != std::to_string(layout)))
        Save(layoutFile, "", std::to_string(layout));
    // One that can't be written must not hold up every frame.
    if (isPatient && isFailing && sinceFailure.Milliseconds() < pauseBeforeRetry) return false;
    // Open sets `database` even when it fails, so the lines below can ask it what went wrong.
    if ((database || Open()) && WriteChanges()) {
        if (isFailing) Log::Info("Saves written again: " + name);
        isFailing = false;
        changed.clear();
        return true;
    }
    // Closing takes back what was half written; the next try opens it anew.
    const std::string problem = database->problem;
    const bool isMalformed = database->isMalformed();
    database.reset();
    if (!isFailing) Log::Error("Saves not written, will try again: " + name + ": " + problem);
    // With the damaged file out of the way, the next try finds none, and Open then notes every
    // record in memory for the new one.
    if (isMalformed) KeepAside(problem);
    isFailing = true;
    sinceFailure.Restart();
    return false;
}

void RecordStore::Settle()
{
    if (database) database->MoveLog();
}

std::string RecordStore::Path() const
{
    return Application::DataFolder() + "/" + name;
}

void RecordStore::Read()
{
    std::error_code error;
    if (!files::exists(Path(), error)) {
        if (error) Refuse(error.message());
        return;
    }
    database = std::make_unique<RecordDatabase>();
    const bool isRead = database->Open(Path()) && ReadFrom(*database);
    // Asked before the success of reading is looked at, as records of a later layout must be
    // neither salvaged nor moved.
    if (RefuseLaterVersion()) return;
    const bool isSound = isRead && database->isSound();
    if (isSound && database->TakeLog(Path())) return;
    const std::string problem = database->problem;
    const bool isMalformed = database->isMalformed();
    inUse = database->isInUse();
    database.reset();
    if (isMalformed) {
        damaged = true;
        if (isSound) Clear(); // only the log is damaged, and later changes may lie behind
        ReadPageByPage();
        if (RefuseLaterVersion()) return;
        KeepAside(problem);
        // If KeepAside could not move the file, the store is inaccessible by now, and these notes
        // lead to no write.
        ChangeAll(); // what could be read goes on in a new one
        return;
    }
    Clear();
    // A database that another process holds is not copied but refused. Otherwise the records of
    // the copy are used, and whatever was read before is dropped first.
    if (!inUse && ReadCopy()) return RefuseLaterVersion() ? void() : Log::Warning("Saves can only be read: " + name);
    Clear();
    Refuse(problem);
}

void RecordStore::ChangeAll()
{
    for (const auto& [place, record] : records) changed.push_back(place);
}

void RecordStore::Clear()
{
    records.clear();
    places.clear();
    changed.clear();
    lastPlace = 0;
}

bool RecordStore::ReadFrom(RecordDatabase& source)
{
    // Of two rows with the same file and tag the higher place counts, in whichever order they
    // come: 9 replaces a known 3, and 3 is passed over when 9 is known.
    return source.ReadAll([this](RecordDatabase::Row row) {
        if (const auto tags = places.find(row.file); tags != places.end())
            if (const auto known = tags->second.find(row.tag);
                known != tags->second.end() && known->second >= row.place)
                return;
        Forget(row.file, row.tag);
        while (records.contains(row.place)) ++row.place; // the number of a row may be what is damaged
        if (!row.isRight) changed.push_back(row.place);
        // Rows may come in any order during a salvage, so the highest number is kept, and new
        // records can't fall on a used one.
        lastPlace = std::max(lastPlace, row.place);
        places[row.file][row.tag] = row.place;
        records[row.place] = {std::move(row.file), std::move(row.tag), std::move(row.text)};
    });
}

// For what SQLite doesn't find any more. The first page holds only what all saves have in common, so that of a new one
// does. The second leads to all others: without it each is read as if it were the only one.
void RecordStore::ReadPageByPage()
{
    constexpr char pageOfRecords = 13, pageOfWays = 5;
    constexpr int pageSize = RecordDatabase::pageSize;
    const std::string copy = Path() + ".copy";
    {
        // The block ends `empty` before the bytes of its file are changed below.
        RecordDatabase empty;
        if (!empty.Open(copy, true)) return;
    }
    const std::string pages = RecordDatabase::ReadPages(Path());
    const std::size_t count = pages.size() / pageSize;
    std::fstream file(copy, std::ios::binary | std::ios::in | std::ios::out);
    // SQLite's header holds the number of pages here, highest byte first: 258 pages give 0, 0, 1,
    // 2.
    for (int i = 0; i < 4; ++i) file.seekp(28 + i).put(static_cast<char>(count >> (24 - 8 * i)));
    if (count > 1) file.seekp(pageSize).write(&pages[pageSize], (count - 1) * pageSize);
    const auto read = [&](std::size_t page) {
        // Puts one page in the second place and flushes it, since SQLite reads the file through
        // its own handle. What each round finds is added to the same records.
        file.seekp(pageSize).write(&pages[page * pageSize], pageSize).flush();
        RecordDatabase source;
        if (source.Open(copy)) ReadFrom(source);
    };
    if (count > 1) read(1);
    if (records.empty() || (count > 1 && pages[pageSize] != pageOfWays))
        for (std::size_t page = 2; page < count; ++page)
            if (pages[page * pageSize] == pageOfRecords) read(page);
    std::error_code error;
    for (const char* end : {"", "-wal"}) files::remove(copy + end, error);
}

// SQLite must write beside a database even to read it. In a folder that forbids this, a copy will do.
bool RecordStore::ReadCopy()
{
    std::error_code error;
    std::string folder = files::temp_directory_path(error) / "emberwall-XXXXXX";
    if (!mkdtemp(folder.data())) return false;
    const std::string copy = folder + "/copy";
    bool isRead = files::copy_file(Path(), copy, error);
    // The newest commits may lie only in the log. It may also be absent, so a failure here doesn't
    // count.
    files::copy_file(Path() + "-wal", copy + "-wal", error);
    // The copy takes over the permissions of the original, which may forbid writing.
    files::permissions(copy, files::perms::owner_write, files::perm_options::add, error);
    if (isRead) {
        RecordDatabase source;
        isRead = source.Open(copy) && ReadFrom(source);
    }
    files::remove_all(folder, error);
    return isRead;
}

bool RecordStore::RefuseLaterVersion()
{
    const std::string* written = Load(layoutFile, "");
    // With layout 3, a written "4" is refused and "3" goes on. Text that is no number counts as 0,
    // and a store of layout 0 is not checked.
    if (layout == 0 || !written || std::atoi(written->c_str()) <= layout) return false;
    database.reset();
    Clear();
    damaged = false;
    ofLaterVersion = true;
    Refuse("a later version of the game has written them");
    return true;
}

void RecordStore::Refuse(const std::string& reason)
{
    inaccessible = true;
    Log::Error("Saves cannot be opened and are left alone: " + name + ": " + reason);
}

void RecordStore::KeepAside(const std::string& problem)
{
    std::error_code error;
    std::string aside;
    for (int i = 1; aside.empty() || files::exists(aside, error); ++i)
        aside = Path() + ".unreadable-" + std::to_string(i);
    // If it can't be moved, the store is refused, so that nothing is written over the damaged
    // file.
    files::rename(Path(), aside, error);
    if (error) return Refuse(problem);
    // A log left behind would lie beside the new database, under the very name SQLite looks for.
    files::rename(Path() + "-wal", aside + "-wal", error);
    Log::Error("Damaged saves are kept as " + aside + ": " + problem);
}

bool RecordStore::Open()
{
    std::error_code error;
    files::create_directories(files::path(Path()).parent_path(), error);
    // Asked before opening, which creates the file. A new one lacks all that memory holds, so
    // every record is noted, not just the latest changes.
    const bool isNew = !files::exists(Path(), error);
    database = std::make_unique<RecordDatabase>();
    if (!database->Open(Path(), isNew)) return false;
    if (isNew) ChangeAll();
    return true;
}

bool RecordStore::WriteChanges()
{
    // A record saved many times since the last write is written once, with its latest text.
    std::sort(changed.begin(), changed.end());
    changed.erase(std::unique(changed.begin(), changed.end()), changed.end());
    if (!database->Begin()) return false;
    for (const std::int64_t place : changed) {
        const auto found = records.find(place);
        const bool done = found == records.end()
                              ? database->Remove(place)
                              : database->Replace(place, found->second.file, found->second.tag, found->second.text);
        // The transaction stays open here; Write then closes the database, which rolls it back.
        if (!done) return false;
    }
    return database->End();
}
