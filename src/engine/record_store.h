// Keeps records in memory and saves them in an SQLite database. A record is a text that is found by the name of a file
// and a tag, such as "Unit.txt" and "Aldra_1f3c". Such a file isn't on the disk: it is only a group of records. The
// saves of an account are one store (save_package.h), the preferences are another. These files are on the disk:
//
//   saves.db           the records
//   saves.db-wal       SQLite's log of the latest changes. It belongs to this saves.db and would damage any other.
//   saves.db.backup    all records at the last Sync()
//   saves.db.damaged   the latest database that was damaged and replaced
//
//   - Write() saves the changes of a frame in one transaction. If the game is killed, all of them are saved or none.
//     Changes that can't be written stay in memory, and the game tries again.
//   - Write() hardly ever waits for the disk, so a power cut can undo the changes of the last seconds. Sync() waits.
//     For the saves, the game calls it whenever the stage changes, and when it pauses or quits.
//   - If the database is missing at the start, or anything in it is damaged, the store continues with the backup.
//   - If another program replaces the database while the game is open, nothing more is written, and isFailing()
//     returns true. The next start continues with the new file.
//   - Saves contain the number of their format (`layout`). If a later version of the game has written a store, this
//     version doesn't open it, because it would lose the data that it doesn't know.
#pragma once

#include "engine/game_time.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class RecordDatabase;

class RecordStore {
public:
    // `name` is the path of the database in the data folder. `layout` is the version of the records' format;
    // 0 means that all versions of the game can read them. Set `isInUse` if another process uses the database. The
    // store then never opens it.
    explicit RecordStore(std::string name, int layout = 0, bool isInUse = false);
    ~RecordStore();

    void Save(const std::string& file, const std::string& tag, std::string record);
    const std::string* Load(const std::string& file, const std::string& tag) const;
    void Delete(const std::string& file, const std::string& tag);
    // Deletes a record whose content can't be used. A copy stays in the file "Unreadable".
    void SetAside(const std::string& file, const std::string& tag);
    // Returns the tags of a file in the order in which they were first saved.
    std::vector<std::string> Tags(const std::string& file) const;
    bool Holds(const std::string& file) const { return keys.contains(file); }
    bool isEmpty() const { return keys.size() == keys.count(layoutFile) + keys.count(damageFile); }

    // Writes all changes. Returns false if that fails. With `isPatient`, waits a second after a failure before it tries
    // again, and returns false until then.
    bool Write(bool isPatient = false);
    // Writes the backup, and moves the written records from the log to the database. Waits for the disk. Returns false
    // if records can't be written or moved.
    bool Sync();
    // Writes all records to a new database. Returns false if that fails; then a file with this name stays as it was.
    bool WriteTo(const std::string& path) const;

    // Returns whether the database can't be opened. Then the store is empty, and nothing is written.
    bool isInaccessible() const { return inaccessible; }
    // Return whether the database can't be opened because a later version of the game has written it, or because
    // another process of the game is using it.
    bool isOfLaterVersion() const { return ofLaterVersion; }
    bool isLockedByOther() const { return inUse; }
    // Returns whether records were damaged or set aside. Stays true, even after a restart, until ForgetDamage() is
    // called.
    bool wasDamaged() const { return Holds(damageFile); }
    void ForgetDamage() { Delete(damageFile, ""); }
    // Returns whether the latest changes couldn't be written yet.
    bool isFailing() const { return failing; }

private:
    // The names of two files with one record each: the number of the format, and a mark that the store was damaged.
    inline static const std::string layoutFile = "Layout", damageFile = "Damage";

    struct Record {
        std::string file, tag, text;
    };
    using Keys = std::unordered_map<std::string, std::int64_t>; // from a record's tag to its key in `records`

    std::string Path() const;
    std::string BackupPath() const { return Path() + ".backup"; }
    void Read();
    bool ReadFrom(RecordDatabase& source);
    void SetInaccessible(const std::string& reason);
    int LayoutOfRecords() const;
    bool OpenOrCreate();
    bool WriteChanges();

    std::string name;
    int layout;
    std::map<std::int64_t, Record> records;
    std::unordered_map<std::string, Keys> keys; // by the file's name; only for files that have records
    std::int64_t lastKey = 0;
    std::vector<std::int64_t> changed; // keys of the records to write or delete in the next transaction
    std::unique_ptr<RecordDatabase> database;
    bool mustReplace = false; // the database on the disk is missing or damaged
    bool inaccessible = false, ofLaterVersion = false, inUse = false, failing = false;
    Stopwatch sinceFailure;
};
