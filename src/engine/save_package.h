// The player's saved records: values under a tag in a file, such as "Default/Unit.txt" and "Aldra_1f3c".
// All files of a folder lie in one database, and what a frame changes in them is written at its end in one
// transaction: a kill at any moment leaves what belongs together, and nothing older than the last finished
// frame. record_store.h says what happens when the disk is full or damaged.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SavePackage {
public:
    // All saves bear this number, and a version of the game leaves those with a higher one alone. It goes up by one
    // whenever a saved class or enumeration has grown.
    static constexpr int layout = 1;

    // The record's bytes; save_record.h writes and reads them field by field. A file is named by its
    // folder and its own name; any other form is refused. A tag may be any text.
    static void Save(const std::string& file, const std::string& tag, std::string record);
    static std::optional<std::string> Load(const std::string& file, const std::string& tag);
    // A file exists once it holds a record.
    static bool Exists(const std::string& file);
    static bool Exists(const std::string& file, const std::string& tag);
    // Whether records of its folder were lost to damage, or set aside, since the player last heard of it.
    static bool wasDamaged(const std::string& file);
    static void ForgetDamage(const std::string& file);
    // Whether changes wait because they can't be written.
    static bool isFailing();
    // In the order in which they were first saved; a replaced record keeps its place.
    static std::vector<std::string> Tags(const std::string& file);
    static void Delete(const std::string& file, const std::string& tag);
    // For a record that its reader refuses: it is as if it weren't there, and another may be saved under
    // its tag. Its bytes stay in the file.
    static void SetAside(const std::string& file, const std::string& tag);

    // Folders below the data folder, with all files in them. A name that is empty or would lead
    // elsewhere is refused: false.
    static bool isFolderName(std::string_view name);
    // Whether any file in it holds a record.
    static bool HoldsRecords(const std::string& folder);
    // Whether its saves are closed to us: nothing in them can be read or is written over.
    static bool isInaccessible(const std::string& folder);
    // That is so because a later version of the game has written them.
    static bool isOfLaterVersion(const std::string& folder);
    static bool MoveFolder(const std::string& from, const std::string& to);
    static bool DeleteFolder(const std::string& folder);
    // Writes and closes the folder's database, so that it may be moved; false when some change could not be written. It
    // opens again when next used.
    static bool CloseFolder(const std::string& folder);

    // Writes what has changed; false when something could not be written. It happens by itself at each
    // frame's end, and before pause and quit.
    static bool Commit();
    // The same at a frame's end, where what has just failed waits a second.
    static void CommitFrame();
    // Puts what is written where damage to later saves can't reach it, and where who copies a folder's database finds
    // it. It waits for the disk: call it behind a mask. False when some of it had to stay where it is.
    static bool Sync();
    // From now on nothing is written, moved or deleted any more: before an end or restart after which
    // other saves take the place of these.
    static void StopWriting();
};
