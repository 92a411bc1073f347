// The player's saves. A record is saved under the name of a file and a tag, such as "Default/Unit.txt" and
// "Aldra_1f3c". The file isn't a real one: the folder "Default" has a single database, saves.db, for all its records.
// At the end of each frame, its changes are written in one transaction. So if the game is killed, the save is complete
// and has the state of the last finished frame. record_store.h describes what happens if the disk is full or the
// database is damaged.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SavePackage {
public:
    // The version of the format of all saved records. Increase it by one whenever a saved class or enumeration grows,
    // or a value is written in a form that earlier versions can't read. The game doesn't open saves with a higher
    // number than this, because they come from a later version.
    static constexpr int layout = 2;

    // Save or load the bytes of a record. save_record.h converts values to such bytes. `file` must be a folder and a
    // name with "/" between them, while `tag` can be any text.
    static void Save(const std::string& file, const std::string& tag, std::string record);
    static std::optional<std::string> Load(const std::string& file, const std::string& tag);
    // Returns whether the file has any records. If its database can't be opened, returns true to be safe.
    static bool Exists(const std::string& file);
    // Returns whether the file has a record with this tag. If its database can't be opened, returns false.
    static bool Exists(const std::string& file, const std::string& tag);
    // Returns whether some changes couldn't be written. They stay in memory, and the game keeps trying.
    static bool isFailing();
    // Returns the tags of a file in the order in which they were first saved. Saving a record again doesn't move its
    // tag.
    static std::vector<std::string> Tags(const std::string& file);
    static void Delete(const std::string& file, const std::string& tag);
    // Deletes a record whose content can't be used. A copy of its bytes stays in the database.
    static void SetAside(const std::string& file, const std::string& tag);

    // --- whole folders, which are in the data folder

    // Returns whether a folder can have this name. Empty names and those that lead to another place, such as "..", are
    // forbidden. With such a name, the functions below do nothing.
    static bool isFolderName(std::string_view name);
    // Returns whether any file in the folder has records. If the database can't be opened, returns true to be safe.
    static bool HoldsRecords(const std::string& folder);
    // Returns whether the database of the folder can't be opened. Then the game neither reads nor changes it.
    static bool isInaccessible(const std::string& folder);
    // Returns whether the database can't be opened because a later version of the game has written it.
    static bool isOfLaterVersion(const std::string& folder);
    // Returns whether records were damaged or set aside, and the player doesn't know yet. Call ForgetDamage() after
    // showing them a message.
    static bool wasDamaged(const std::string& folder);
    static void ForgetDamage(const std::string& folder);
    static bool MoveFolder(const std::string& from, const std::string& to);
    static bool DeleteFolder(const std::string& folder);
    // Writes all records of the folder to a new database. Returns false if that fails.
    static bool Copy(const std::string& folder, const std::string& path);
    // Writes all changes and closes the folder's database, so that it can be moved or copied. Returns false if the
    // changes can't be written. The next access to a record opens the database again.
    static bool CloseFolder(const std::string& folder);

    // Writes all changes. Returns false if that fails for some of them. Called automatically when the game pauses or
    // quits.
    static bool Commit();
    // Writes all changes at the end of each frame. After a failure, waits a second before trying again. The preferences
    // call it, too, because they must be written after the saves.
    static void CommitFrame();
    // Makes sure that a power cut can't undo what has been written so far. Returns false if that fails. Also writes a
    // backup of each database. Waits for the disk, so call it while a mask covers the screen.
    static bool Sync();
    // From now on, ignores all changes. Call it before the game ends or restarts if the saves on the disk must stay as
    // they are.
    static void StopWriting();
};
