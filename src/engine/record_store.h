// Texts under a tag in a file, kept in one database: memory holds them all and leads, the disk follows at each
// frame's end. The saves of an account are one store (save_package.h), the preferences another.
//
// What one frame changes is one transaction, so a kill at any moment leaves all of it or nothing. What cannot be
// written stays in memory and is tried again. Each record has a check sum, which mends one wrong byte. Where more is
// damaged, what can still be read goes on in a new database, and once that is whole the old one is kept aside under
// another name. All this says so in the log.
//
// A store whose records have a layout bears its number. One that a later version of the game has written is left alone:
// this one would lose what it doesn't know.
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
    // A path below the data folder, and the layout in which this version writes; 0 for texts that each one can read.
    explicit RecordStore(std::string name, int layout = 0);
    ~RecordStore();

    void Save(const std::string& file, const std::string& tag, std::string record);
    const std::string* Load(const std::string& file, const std::string& tag) const;
    void Delete(const std::string& file, const std::string& tag);
    // For one that its reader refuses: as if it weren't there, though its bytes stay on the disk. Another that is saved
    // under this tag counts instead. The store counts as damaged only when it is set aside for the first time.
    void SetAside(const std::string& file, const std::string& tag);
    // In the order in which they were first saved.
    std::vector<std::string> Tags(const std::string& file) const;
    bool Holds(const std::string& file) const { return places.contains(file); }
    bool isEmpty() const { return places.size() == places.count(layoutFile) + places.count(damageFile); }

    // False when something could not be written. With `isPatient` one that has just failed waits a second.
    bool Write(bool isPatient = false);
    // What was written lies in a log until it is moved into the database itself. Where the log gets damaged, only what
    // came later is lost. False when it had to stay there.
    bool Sync();

    // There, but closed to us: nothing is written over it.
    bool isInaccessible() const { return inaccessible; }
    // Because a later version has written it.
    bool isOfLaterVersion() const { return ofLaterVersion; }
    // By another copy of the game.
    bool isLockedByOther() const { return inUse; }
    // Records were lost, or set aside, and nobody has said yet that the player knows.
    bool wasDamaged() const { return Holds(damageFile); }
    void ForgetDamage() { Delete(damageFile, ""); }
    // What has changed can't be written, and waits.
    bool hasFailed() const { return isFailing; }

private:
    // Of one record each: the number, and the mark of a damage.
    inline static const std::string layoutFile = "Layout", damageFile = "Damage";

    struct Record {
        std::string file, tag, text;
    };
    using Places = std::unordered_map<std::string, std::int64_t>; // by tag

    std::string Path() const;
    std::string NewPath() const { return Path() + ".new"; }
    std::string Aside(int number) const; // where damaged ones are kept, from 1 on
    int CountAside() const;
    void Read();
    bool ReadFrom(RecordDatabase& source);
    void Forget(const std::string& file, const std::string& tag);
    bool ReadCopy();
    void ReadPageByPage();
    bool RefuseLaterVersion();
    bool Open();
    bool WriteChanges();
    void ChangeAll();
    void Clear();
    void Refuse(const std::string& reason);
    bool Renew(const std::string& problem);
    void TakeNew();

    std::string name;
    int layout;
    std::unordered_map<std::int64_t, Record> records;
    std::unordered_map<std::string, Places> places; // by file; only those with records
    std::int64_t lastPlace = 0;
    std::vector<std::int64_t> changed; // written or deleted since the last transaction
    std::unique_ptr<RecordDatabase> database;
    bool inaccessible = false, ofLaterVersion = false, inUse = false, isFailing = false;
    Stopwatch sinceFailure;
};
