// The save package over SQLite: a database for each file, one row for each record. Memory holds the
// whole content of every file in use and leads; the disk follows at each frame's end.
#include "platform/save_package.h"

#include "platform/application.h"
#include "platform/clock.h"
#include "platform/frame_loop.h"
#include "platform/log.h"

#include <sqlite3.h>
#include <unistd.h>

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <unordered_map>

namespace files = std::filesystem;

namespace {
constexpr int pauseBeforeRetry = 1000; // milliseconds

// A connection with its two statements.
class RecordDatabase {
public:
    RecordDatabase() = default;
    // It owns its connection and statements, and a copy would release them a second time.
    RecordDatabase(const RecordDatabase&) = delete;
    RecordDatabase& operator=(const RecordDatabase&) = delete;
    ~RecordDatabase()
    {
        // Statements go before the connection, because SQLite does not close one that still has
        // some. Null is allowed for each, so this also works after an Open that stopped halfway.
        sqlite3_finalize(replace);
        sqlite3_finalize(remove);
        sqlite3_close(connection);
    }

    // One process at a time: a second start of the game must not write over the first one's records.
    bool Open(const std::string& path, bool isNew = false)
    {
        // The chain stops at the first failure, whose message and code then stay for the caller.
        // Exclusive locking is set before the change to WAL, so that SQLite needs no shared memory
        // file beside the database.
        return Check(sqlite3_open_v2(path.c_str(), &connection,
                                     SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr)) &&
               Run("PRAGMA locking_mode = EXCLUSIVE") && SetWaiting(!isNew) && Run("PRAGMA journal_mode = WAL") &&
               Run("CREATE TABLE IF NOT EXISTS records(place INTEGER PRIMARY KEY, tag TEXT NOT NULL, record BLOB "
                   "NOT NULL)") &&
               Prepare("REPLACE INTO records VALUES(?, ?, ?)", replace) &&
               Prepare("DELETE FROM records WHERE place = ?", remove);
    }

    template <class Visitor>
    bool ReadAll(Visitor&& visit)
    {
        sqlite3_stmt* select = nullptr;
        // SaveFile::ReadFrom relies on rising places: the last row of a tag wins, and the last
        // place read is the highest.
        if (!Prepare("SELECT place, tag, record FROM records ORDER BY place", select)) return false;
        int step;
        bool isWhole = true;
        while ((step = sqlite3_step(select)) == SQLITE_ROW)
            // Where a part of the file is gone, SQLite may answer rows of nothing.
            if (sqlite3_column_type(select, 1) == SQLITE_TEXT)
                visit(sqlite3_column_int64(select, 0), Column(select, 1), Column(select, 2));
            else
                isWhole = false;
        // Noted before the statement is finalized, while the connection's message still belongs to
        // this step.
        Check(step);
        sqlite3_finalize(select);
        // SQLite itself has reported no error in this case. Setting one makes isMalformed answer
        // true, so that the file is kept aside instead of losing the missing rows unnoticed.
        if (step == SQLITE_DONE && !isWhole) {
            problem = "records are missing";
            failure = SQLITE_CORRUPT;
        }
        return step == SQLITE_DONE && isWhole;
    }

    bool Begin() { return Run("BEGIN IMMEDIATE"); }
    // A new file waits for the disk from its first commit on. The switch comes after COMMIT, since
    // SQLite doesn't change this setting inside a transaction.
    bool End() { return Run("COMMIT") && (isWaiting || SetWaiting(true)); }

    bool Replace(std::int64_t place, const std::string& tag, const std::string& record)
    {
        // SQLite numbers parameters from 1. With SQLITE_STATIC it keeps only pointers to the
        // strings, which is enough because Step runs before this method returns.
        sqlite3_bind_int64(replace, 1, place);
        sqlite3_bind_text64(replace, 2, tag.data(), tag.size(), SQLITE_STATIC, SQLITE_UTF8);
        sqlite3_bind_blob64(replace, 3, record.data(), record.size(), SQLITE_STATIC);
        return Step(replace);
    }

    // A place without a row succeeds too, as for a record that was saved and deleted within one
    // frame.
    bool Remove(std::int64_t place)
    {
        sqlite3_bind_int64(remove, 1, place);
        return Step(remove);
    }

    std::string problem;
    // Also when its table is another than ours.
    bool isMalformed() const
    {
        // Such a table passes CREATE TABLE IF NOT EXISTS, but with another number of columns the
        // REPLACE can't be prepared, which gives SQLITE_ERROR.
        return failure == SQLITE_NOTADB || failure == SQLITE_CORRUPT || failure == SQLITE_ERROR;
    }
    bool isInUse() const { return failure == SQLITE_BUSY; }

private:
    static std::string Column(sqlite3_stmt* statement, int column)
    {
        // SQLite answers null for an empty blob, from which no string may be made. The size is
        // asked after the bytes, in the order SQLite advises, and lets a record contain zero
        // bytes.
        const void* bytes = sqlite3_column_blob(statement, column);
        return {static_cast<const char*>(bytes ? bytes : ""),
                static_cast<std::size_t>(sqlite3_column_bytes(statement, column))};
    }

    bool Check(int result)
    {
        if (result == SQLITE_OK || result == SQLITE_DONE || result == SQLITE_ROW) return true;
        // There is no connection to ask if SQLite could not even allocate one.
        problem = connection ? sqlite3_errmsg(connection) : sqlite3_errstr(result);
        // Keeps the primary code of an extended one, so that the comparisons above match: 517,
        // SQLITE_BUSY_SNAPSHOT, becomes 5, SQLITE_BUSY.
        failure = result & 0xff;
        return false;
    }

    // Whether the disk must confirm what later writes rely on. For a new file that would only hold up the
    // first start: it has nothing to lose yet.
    bool SetWaiting(bool value)
    {
        isWaiting = value;
        return Run(value ? "PRAGMA synchronous = NORMAL" : "PRAGMA synchronous = OFF");
    }

    bool Run(const char* command) { return Check(sqlite3_exec(connection, command, nullptr, nullptr, nullptr)); }

    bool Prepare(const char* command, sqlite3_stmt*& statement)
    {
        return Check(sqlite3_prepare_v2(connection, command, -1, &statement, nullptr));
    }

    bool Step(sqlite3_stmt* statement)
    {
        const bool done = Check(sqlite3_step(statement));
        // Also after a failure: a statement must be reset before it can be bound again.
        sqlite3_reset(statement);
        return done;
    }

    int failure = SQLITE_OK;
    bool isWaiting = true;
    sqlite3* connection = nullptr;
    sqlite3_stmt* replace = nullptr;
    sqlite3_stmt* remove = nullptr;
};

struct SavedRecord {
    std::string tag, record;
};

class SaveFile {
public:
    explicit SaveFile(std::string name) : name(std::move(name)) { Read(); }

    // This map and `places` change together: each place here has one tag there that leads to it.
    // Being sorted, it also gives the records in the order of their first saving.
    std::map<std::int64_t, SavedRecord> records;          // by place
    std::unordered_map<std::string, std::int64_t> places; // by tag
    // There, but closed to us: nothing may be written over it.
    bool isInaccessible = false;
    // Set when the damage shows while reading, not when a later write meets it.
    bool wasDamaged = false;

    void Save(const std::string& tag, std::string record)
    {
        // With lastPlace 4 a new tag gets place 5. Saving it again finds that 5, replaces the
        // record and notes the place once more, which WriteChanges evens out.
        const auto [found, isNew] = places.try_emplace(tag, lastPlace + 1);
        if (isNew) records[++lastPlace].tag = tag;
        records[found->second].record = std::move(record);
        changed.push_back(found->second);
    }

    void Delete(const std::string& tag)
    {
        const auto found = places.find(tag);
        if (found == places.end()) return;
        // The place is noted while it is still known. WriteChanges finds no record for it and
        // removes the row.
        changed.push_back(found->second);
        Forget(found);
    }

    // Its row stays on the disk. One that is saved under this tag from now on gets a row of its own, further
    // down, and counts instead of it.
    void SetAside(const std::string& tag)
    {
        if (const auto found = places.find(tag); found != places.end()) Forget(found);
    }

    bool Write()
    {
        // An inaccessible file also answers true, so that it does not keep Commit or CloseFolder
        // from succeeding.
        if (changed.empty() || isInaccessible) return true;
        // A failed Open leaves its object in `database`, from which the problem is read below.
        if ((database || Open()) && WriteChanges()) {
            if (isFailing) Log::Info("Save file written again: " + name);
            isFailing = false;
            // Only after the commit. Until then the places stay noted, and the next try sends what
            // memory holds for them at that time.
            changed.clear();
            return true;
        }
        // Closing takes back what was half written; the next try opens it anew.
        const std::string problem = database->problem;
        const bool isMalformed = database->isMalformed();
        database.reset();
        if (!isFailing) Log::Error("Save file not written, will try again: " + name + ": " + problem);
        // Moving the file away makes the next Open start a new one, into which all records in
        // memory are written.
        if (isMalformed) KeepAside(problem);
        isFailing = true;
        sinceFailure.Restart();
        return false;
    }

    // One that can't be written must not hold up every frame.
    bool isResting() const { return isFailing && sinceFailure.Milliseconds() < pauseBeforeRetry; }

private:
    using Places = std::unordered_map<std::string, std::int64_t>;

    std::string Path() const { return Application::DataFolder() + "/" + name; }

    void Forget(Places::iterator place)
    {
        // The record goes first, since its number is read from the entry that the next line
        // erases. Nothing is noted as changed, so this alone does not touch the disk.
        records.erase(place->second);
        places.erase(place);
    }

    // A file that is absent starts empty, and one that reads well keeps its connection open for
    // writing. A malformed one is moved aside and its readable rows go on; with other failures a
    // copy is read or the file is refused.
    void Read()
    {
        std::error_code error;
        if (!files::exists(Path(), error)) {
            // When it is unknown whether the file exists, it is refused, as taking it for absent
            // could overwrite it.
            if (error) Refuse(error.message());
            return;
        }
        database = std::make_unique<RecordDatabase>();
        if (database->Open(Path()) && ReadFrom(*database)) return;
        const std::string problem = database->problem;
        const bool isMalformed = database->isMalformed(), isInUse = database->isInUse();
        database.reset();
        if (isMalformed) {
            wasDamaged = true;
            KeepAside(problem);
            // These notes have no effect if KeepAside had to refuse the file, since Write then
            // returns at once.
            ChangeAll(); // what could be read goes on in a new file
            return;
        }
        // Rows read before the failure are dropped, so that the copy is read into empty maps.
        Clear();
        // A file in use belongs to another process, whose records may still change, so no copy of
        // it is read.
        if (isInUse || !ReadCopy()) Refuse(problem);
    }

    void ChangeAll()
    {
        for (const auto& [place, record] : records) changed.push_back(place);
    }

    void Clear()
    {
        records.clear();
        places.clear();
        lastPlace = 0;
    }

    bool ReadFrom(RecordDatabase& source)
    {
        return source.ReadAll([this](std::int64_t place, std::string tag, std::string record) {
            // An earlier row with the same tag leaves memory: of rows 2 and 6 only 6 remains. This
            // is how a record saved after SetAside counts at the next start.
            SetAside(tag);
            lastPlace = place;
            // The tag is used as a key here before the next line moves it away.
            places[tag] = place;
            records[place] = {std::move(tag), std::move(record)};
        });
    }

    // SQLite must write beside a file even to read it. In a folder that forbids this, a copy will do.
    bool ReadCopy()
    {
        std::error_code error;
        std::string folder = files::temp_directory_path(error) / "emberwall-XXXXXX";
        // Fills in the X's with a name not yet taken and creates the folder, so two runs do not
        // share one.
        if (!mkdtemp(folder.data())) return false;
        const std::string copy = folder + "/copy";
        bool isRead = files::copy_file(Path(), copy, error);
        // The log can hold commits that the main file lacks. Its absence is no failure, so only
        // the first copy decides.
        files::copy_file(Path() + "-wal", copy + "-wal", error);
        // A write-protected original gives a write-protected copy, which SQLite could not open for
        // writing.
        files::permissions(copy, files::perms::owner_write, files::perm_options::add, error);
        if (isRead) {
            // The inner block closes this connection before the folder is removed.
            RecordDatabase source;
            isRead = source.Open(copy) && ReadFrom(source);
        }
        files::remove_all(folder, error);
        if (isRead)
            Log::Warning("Save file can only be read: " + name);
        else
            Clear();
        return isRead;
    }

    void Refuse(const std::string& reason)
    {
        // Memory still accepts records after this, but Write passes them over, and Exists answers
        // true for the file.
        isInaccessible = true;
        Log::Error("Save file cannot be opened and is left alone: " + name + ": " + reason);
    }

    void KeepAside(const std::string& problem)
    {
        std::error_code error;
        std::string aside;
        // Counts up to the first free name: if ".unreadable-1" exists, the file becomes
        // ".unreadable-2", and older ones remain.
        for (int i = 1; aside.empty() || files::exists(aside, error); ++i)
            aside = Path() + ".unreadable-" + std::to_string(i);
        files::rename(Path(), aside, error);
        if (error) return Refuse(problem);
        // The log belongs to the moved database and must not be found beside the new one. It may
        // be absent, so the error is not looked at.
        files::rename(Path() + "-wal", aside + "-wal", error);
        Log::Error("Save file is damaged and kept as " + aside + ": " + problem);
    }

    bool Open()
    {
        std::error_code error;
        files::create_directories(files::path(Path()).parent_path(), error);
        // Must be asked before RecordDatabase::Open, which creates the file.
        const bool isNew = !files::exists(Path(), error);
        database = std::make_unique<RecordDatabase>();
        if (!database->Open(Path(), isNew)) return false;
        // The file may have vanished or been moved aside while memory still holds its records. All
        // of them are noted, or the new one would hold just the latest changes.
        if (isNew) ChangeAll();
        return true;
    }

    bool WriteChanges()
    {
        // Leaves each place once, so a record saved ten times in a frame costs one row written.
        std::sort(changed.begin(), changed.end());
        changed.erase(std::unique(changed.begin(), changed.end()), changed.end());
        // All changes go in one transaction. After a failure in the middle it stays open until
        // Write drops the connection, which undoes it.
        if (!database->Begin()) return false;
        for (const std::int64_t place : changed) {
            const auto found = records.find(place);
            const bool done = found == records.end()
                                  ? database->Remove(place)
                                  : database->Replace(place, found->second.tag, found->second.record);
            if (!done) return false;
        }
        return database->End();
    }

    std::string name;
    std::unique_ptr<RecordDatabase> database;
    std::int64_t lastPlace = 0;
    std::vector<std::int64_t> changed; // places written or deleted since the last transaction
    bool isFailing = false;
    Stopwatch sinceFailure;
};

// Once set, it is not cleared again. Records can still be read, while saving, deleting and moving
// are turned away.
bool writingStopped = false;

std::unordered_map<std::string, std::unique_ptr<SaveFile>>& OpenFiles()
{
    // A file enters at its first use and stays in memory until its folder is closed, moved or
    // deleted.
    static std::unordered_map<std::string, std::unique_ptr<SaveFile>> open;
    return open;
}

void CommitFrame()
{
    if (writingStopped) return;
    // A file whose write failed less than a second ago is passed over here. Commit and CloseFolder
    // don't ask this and try at once.
    for (const auto& [name, file] : OpenFiles())
        if (!file->isResting()) file->Write();
}

void ConnectToFrames()
{
    static bool isConnected = false;
    // Find calls this every time, but the handlers may be added only once, or each frame would
    // commit repeatedly.
    if (std::exchange(isConnected, true)) return;
    FrameLoop::onFrameEnd.Add(&CommitFrame);
    FrameLoop::onPause.Add(+[](bool) { SavePackage::Commit(); });
    FrameLoop::onQuit.Add(+[] { SavePackage::Commit(); });
}

// None when the name is refused.
SaveFile* Find(const std::string& name)
{
    ConnectToFrames();
    const auto found = OpenFiles().find(name);
    if (found != OpenFiles().end()) return found->second.get();
    // A name is one folder and one file, split at the first slash: "slot/world.txt" passes, while
    // "world.txt" and "a/b/c" are refused.
    const std::size_t separator = name.find('/');
    if (separator == std::string::npos || !SavePackage::isFolderName(name.substr(0, separator)) ||
        !SavePackage::isFolderName(name.substr(separator + 1))) {
        Log::Error("Not the name of a save file: \"" + name + "\"");
        return nullptr;
    }
    return (OpenFiles()[name] = std::make_unique<SaveFile>(name)).get();
}

std::string FolderPath(const std::string& folder)
{
    return Application::DataFolder() + "/" + folder;
}

void Forget(const std::string& folder)
{
    // Drops what was not written, too, so callers that need it must write first. The slash keeps
    // "slot1" from also matching "slot10/world.txt".
    std::erase_if(OpenFiles(), [&](const auto& entry) { return entry.first.starts_with(folder + "/"); });
}

bool Report(const std::string& what, const std::error_code& error)
{
    if (error) Log::Error(what + ": " + error.message());
    return !error;
}
}

void SavePackage::Save(const std::string& file, const std::string& tag, std::string record)
{
    if (writingStopped) return;
    if (SaveFile* found = Find(file)) found->Save(tag, std::move(record));
}

std::optional<std::string> SavePackage::Load(const std::string& file, const std::string& tag)
{
    SaveFile* found = Find(file);
    if (!found) return std::nullopt;
    const auto place = found->places.find(tag);
    if (place == found->places.end()) return std::nullopt;
    return found->records[place->second].record;
}

bool SavePackage::Exists(const std::string& file)
{
    const SaveFile* found = Find(file);
    // An inaccessible file counts as existing although memory may hold nothing of it, so that a
    // save that can't be opened is not reported as absent.
    return found && (found->isInaccessible || !found->records.empty());
}

bool SavePackage::Exists(const std::string& file, const std::string& tag)
{
    const SaveFile* found = Find(file);
    return found && found->places.contains(tag);
}

bool SavePackage::wasDamaged(const std::string& file)
{
    const SaveFile* found = Find(file);
    return found && found->wasDamaged;
}

std::vector<std::string> SavePackage::Tags(const std::string& file)
{
    std::vector<std::string> tags;
    if (const SaveFile* found = Find(file))
        for (const auto& [place, record] : found->records) tags.push_back(record.tag);
    return tags;
}

void SavePackage::Delete(const std::string& file, const std::string& tag)
{
    if (writingStopped) return;
    if (SaveFile* found = Find(file)) found->Delete(tag);
}

void SavePackage::SetAside(const std::string& file, const std::string& tag)
{
    Log::Error("Saved record cannot be read and is left alone: " + file + "?tag=" + tag);
    if (SaveFile* found = Find(file)) found->SetAside(tag);
}

bool SavePackage::isFolderName(std::string_view name)
{
    // The length is given because the text contains a zero byte, at which it would otherwise end.
    // A name with ".." anywhere is refused, so no caller can reach the folder that DeleteFolder
    // uses.
    return !name.empty() && name != "." && name.find("..") == name.npos &&
           name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

bool SavePackage::HoldsRecords(const std::string& folder)
{
    if (!isFolderName(folder)) return false;
    std::error_code error;
    // Find reads each file into the open ones. With an error code a missing folder gives no
    // entries and does not throw.
    for (const auto& entry : files::directory_iterator(FolderPath(folder), error))
        if (entry.path().extension() == ".txt") Find(folder + "/" + entry.path().filename().string());
    // The open files are asked, not the folder, so records that are not yet on the disk count as
    // well. Exists finds each name already open and adds none, so the map does not change while it
    // is walked.
    return std::any_of(OpenFiles().begin(), OpenFiles().end(),
                       [&](const auto& open) { return open.first.starts_with(folder + "/") && Exists(open.first); });
}

bool SavePackage::MoveFolder(const std::string& from, const std::string& to)
{
    // Both folders must be written and closed first, or open connections would go on with files
    // under their old paths. If either can't be written, nothing is moved.
    if (writingStopped || !isFolderName(from) || !isFolderName(to) || !CloseFolder(from) || !CloseFolder(to))
        return false;
    std::error_code error;
    // Fails when the target is a folder that still holds something; that is logged and answered
    // with false.
    files::rename(FolderPath(from), FolderPath(to), error);
    return Report("Save folder not moved from " + from + " to " + to, error);
}

bool SavePackage::DeleteFolder(const std::string& folder)
{
    if (writingStopped || !isFolderName(folder)) return false;
    // Closes the files without writing them, as their changes go with the folder.
    Forget(folder);
    // In one step out of the game's sight, to a name that no folder of the game has: a half deleted one
    // would be read as a save.
    const std::string doomed = FolderPath("..deleted");
    std::error_code error;
    // Clears what an interrupted deletion may have left, since a folder can't be renamed onto one
    // that isn't empty.
    files::remove_all(doomed, error);
    // A folder that was never written to the disk counts as deleted.
    if (!files::is_directory(FolderPath(folder), error)) return true;
    files::rename(FolderPath(folder), doomed, error);
    if (!Report("Save folder not deleted: " + folder, error)) return false;
    // The result is not asked: the folder is already gone under its own name, and the next
    // deletion clears any rest.
    files::remove_all(doomed, error);
    return true;
}

bool SavePackage::CloseFolder(const std::string& folder)
{
    bool isWritten = true;
    // One failure does not stop the loop, so the other files are still written.
    for (const auto& [name, file] : OpenFiles())
        if (name.starts_with(folder + "/") && !writingStopped) isWritten &= file->Write();
    // After a failure all files of the folder stay open, as memory holds the only copy of what was
    // not written.
    if (isWritten) Forget(folder);
    return isWritten;
}

bool SavePackage::Commit()
{
    // True means here that nothing is left to try, not that all changes are on the disk.
    if (writingStopped) return true;
    bool isWritten = true;
    for (const auto& [name, file] : OpenFiles()) isWritten &= file->Write();
    return isWritten;
}

void SavePackage::StopWriting()
{
    writingStopped = true;
}
