#include "engine/record_store.h"

#include "engine/application.h"
#include "engine/disk.h"
#include "engine/log.h"
#include "engine/record_database.h"

#include <algorithm>
#include <filesystem>
#include <utility>

namespace files = std::filesystem;

static constexpr int pauseBeforeRetry = 1000; // milliseconds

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
    Keys& tags = keys[file];
    changed.push_back(tags[tag]);
    records.erase(tags[tag]);
    tags.erase(tag);
    if (tags.empty()) keys.erase(file);
}

void RecordStore::SetAside(const std::string& file, const std::string& tag)
{
    const std::string* record = Load(file, tag);
    if (!record) return;
    Save(damageFile, "", "");
    Save("Unreadable", file + "?tag=" + tag, std::string(*record));
    Delete(file, tag);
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
    const bool isReplaced = database && database->isReplaced();
    if (inaccessible || (changed.empty() && !isReplaced)) return true;
    // Each failed attempt takes time, which mustn't slow down every frame.
    if (isPatient && failing && sinceFailure.Milliseconds() < pauseBeforeRetry) return false;
    if (layout > 0 && LayoutOfRecords() != layout) Save(layoutFile, "", std::to_string(layout));
    if (!isReplaced && (database || OpenOrCreate()) && WriteChanges()) {
        changed.clear();
        if (std::exchange(failing, false)) Log::Info("Saves written again: " + name);
        return true;
    }
    const std::string problem = isReplaced ? "another program has replaced them" : database->problem;
    if (!std::exchange(failing, true)) Log::Error("Saves not written: " + name + ": " + problem);
    sinceFailure.Restart();
    if (isReplaced) {
        database->MoveLog(); // empties the log, which SQLite would apply to the new file
    } else {
        mustReplace |= database->isDamaged();
        database.reset(); // undoes the unfinished transaction. The next attempt opens the database again
    }
    return false;
}

bool RecordStore::Sync()
{
    if (!database || failing) return !failing;
    // While a frame runs, it may have changed only some of the records that belong together. Then the backup has to
    // wait for the next call.
    if (changed.empty()) WriteTo(BackupPath());
    return database->MoveLog();
}

std::string RecordStore::Path() const
{
    return Application::DataFolder() + "/" + name;
}

// --- reading

void RecordStore::Read()
{
    std::error_code error;
    const bool isThere = files::exists(Path(), error) || files::exists(BackupPath(), error);
    if (error) return SetInaccessible(error.message());
    if (!isThere) return;
    database = std::make_unique<RecordDatabase>();
    const bool isIntact = database->Open(Path()) && ReadFrom(*database);
    mustReplace = !isIntact && (database->isDamaged() || !files::exists(Path(), error));
    if (mustReplace) {
        // Without an intact backup, the intact records of the damaged database stay.
        RecordDatabase backup;
        if (backup.OpenReadOnly(BackupPath()))
            ReadFrom(backup);
        else if (files::exists(BackupPath(), error) && !backup.isDamaged())
            return SetInaccessible(backup.problem);
    }
    if (layout > 0 && LayoutOfRecords() > layout) {
        ofLaterVersion = true;
        SetInaccessible("a later version of the game has written them");
    } else if (mustReplace) {
        Log::Error("Saves are damaged: " + name + ": " + database->problem);
        database.reset();
        Save(damageFile, "", "");
    } else if (!isIntact) {
        inUse = database->isLockedByOther();
        SetInaccessible(database->problem);
    }
}

// Reads all records of a database. Returns false if any of them is damaged. Then records from an earlier call stay.
bool RecordStore::ReadFrom(RecordDatabase& source)
{
    std::map<std::int64_t, Record> found;
    const bool isWhole = source.ReadAll([&found](RecordDatabase::Row row) {
        found[row.key] = {std::move(row.file), std::move(row.tag), std::move(row.text)};
    });
    if (!isWhole && !records.empty()) return false;
    records = std::move(found);
    keys.clear();
    for (const auto& [key, record] : records) keys[record.file][record.tag] = lastKey = key;
    return isWhole;
}

// Returns the version of the format in which the records were written, or 0 if they don't say it.
int RecordStore::LayoutOfRecords() const
{
    const std::string* record = Load(layoutFile, "");
    return record ? std::atoi(record->c_str()) : 0;
}

void RecordStore::SetInaccessible(const std::string& reason)
{
    Log::Error("Saves cannot be opened and are left alone: " + name + ": " + reason);
    inaccessible = true;
    database.reset();
    records.clear();
    keys.clear();
}

// --- writing

// Opens the database. If it is missing or damaged, first writes a new one with all records.
bool RecordStore::OpenOrCreate()
{
    database = std::make_unique<RecordDatabase>();
    std::error_code error;
    const bool isThere = files::exists(Path(), error) || error; // after an error, the file may be there
    if (isThere && !mustReplace) return database->Open(Path());
    files::create_directories(files::path(Path()).parent_path(), error);
    if (isThere) files::copy_file(Path(), Path() + ".damaged", files::copy_options::overwrite_existing, error);
    if (!error) files::remove(Path() + "-wal", error); // SQLite would apply the log of the old database to the new one
    if (error || !WriteTo(Path())) {
        database->problem = "a new file can't be written";
        return false;
    }
    mustReplace = false;
    return database->Open(Path());
}

bool RecordStore::WriteChanges()
{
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

bool RecordStore::WriteTo(const std::string& path) const
{
    RecordDatabase copy;
    if (!copy.Create() || !copy.Begin()) return false;
    for (const auto& [key, record] : records)
        if (!copy.Replace(key, record.file, record.tag, record.text)) return false;
    return copy.End() && Disk::WriteDurably(path, copy.Content());
}
