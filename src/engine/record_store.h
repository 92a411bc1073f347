// Keeps records in memory and saves them in a database. A record is a text that is found by the name of a file and a
// tag. Such a file isn't on the disk: it is only a group of records. The saves of an account are one store
// (save_package.h), the preferences are another.
//
//   - The changes of a frame are written in one transaction. If the game is killed, all of them are saved or none.
//   - Changes that can't be written stay in memory, and the game tries again.
//   - Each record has a checksum, with which one wrong byte can be repaired. If there is more damage, the store copies
//     all readable records to a new database. The damaged one is renamed, for example to "saves.db.unreadable-1".
//   - Saves contain the number of their format (`layout`). If a later version of the game has written a store, this
//     version doesn't open it, because it would lose the data that it doesn't know.
#pragma once

#include "engine/game_time.h"

#include <cstdint>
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
    // Removes a record whose content can't be used. Its bytes stay in the database, so each start of the game finds it
    // again. But the store only counts as damaged the first time.
    void SetAside(const std::string& file, const std::string& tag);
    // Returns the tags of a file in the order in which they were first saved.
    std::vector<std::string> Tags(const std::string& file) const;
    bool Holds(const std::string& file) const { return keys.contains(file); }
    bool isEmpty() const { return keys.size() == keys.count(layoutFile) + keys.count(damageFile); }

    // Writes all changes. Returns false if that fails. With `isPatient`, waits a second after a failure before it tries
    // again, and returns false until then.
    bool Write(bool isPatient = false);
    // Moves the written records from the database's log to the database itself. If the log is damaged later, these
    // records aren't affected. Returns false if it fails.
    bool Sync();

    // Returns whether the database can't be opened. Then the store is empty, and nothing is written.
    bool isInaccessible() const { return inaccessible; }
    // Return whether the database can't be opened because a later version of the game has written it, or because
    // another process of the game is using it.
    bool isOfLaterVersion() const { return ofLaterVersion; }
    bool isLockedByOther() const { return inUse; }
    // Returns whether records were lost or set aside. Stays true, even after a restart, until ForgetDamage() is called.
    bool wasDamaged() const { return Holds(damageFile); }
    void ForgetDamage() { Delete(damageFile, ""); }
    // Returns whether the latest changes couldn't be written yet.
    bool hasFailed() const { return isFailing; }

private:
    // The names of two files with one record each: the number of the format, and a mark that the store was damaged.
    inline static const std::string layoutFile = "Layout", damageFile = "Damage";

    struct Record {
        std::string file, tag, text;
    };
    using Keys = std::unordered_map<std::string, std::int64_t>; // from a record's tag to its key in `records`

    std::string Path() const;
    std::string NewPath() const { return Path() + ".new"; }
    std::string Aside(int number) const; // path for the first, second, … damaged database
    int CountAside() const;
    void Read();
    bool ReadFrom(RecordDatabase& source);
    void Forget(const std::string& file, const std::string& tag);
    bool ReadCopy();
    void ReadPageByPage();
    bool RefuseLaterVersion();
    bool Open();
    bool WriteChanges();
    void MarkAllChanged();
    void Clear();
    void SetInaccessible(const std::string& reason);
    bool ReplaceDamaged(const std::string& problem);
    void RemoveNew();
    void FinishReplacement();

    std::string name;
    int layout;
    std::unordered_map<std::int64_t, Record> records;
    std::unordered_map<std::string, Keys> keys; // by the file's name; only for files that have records
    std::int64_t lastKey = 0;
    std::vector<std::int64_t> changed; // keys of the records to write or delete in the next transaction
    std::unique_ptr<RecordDatabase> database;
    bool inaccessible = false, ofLaterVersion = false, inUse = false, isFailing = false;
    Stopwatch sinceFailure;
};
