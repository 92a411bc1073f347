// The cloud: a folder for copies of the players' saves. It is "Cloud" in the data folder, or the folder that
// $EMBERWALL_CLOUD names (if that is a data folder, "Cloud" in it). Games with different data folders may share it. It
// holds the last two copies of each player's save.
#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

class CloudFolder {
public:
    // `identity` is the player's, such as "Player-mara".
    explicit CloudFolder(const std::string& identity);

    const std::string& path() const { return folder; } // ends with a slash
    std::string archive() const { return folder + archiveName; }
    std::string older() const { return folder + olderName; } // the copy before the latest
    // Returns whether the copies are in the data folder itself, so that they are lost with it.
    bool isInDataFolder() const;
    // Makes this content the archive. The former archive becomes the older copy, unless `isUsable` returns false for
    // its path. Returns false if the new copy can't be written, or if other computers have replaced it at the same
    // moment.
    bool Save(const std::string& content, const std::function<bool(const std::string&)>& isUsable) const;
    // Returns whether this computer's user has saved a copy here. Ignores copies of other users, who may share the
    // cloud.
    bool HasOwnCopy() const;
    // Moves the copies that earlier versions of the game have saved to this folder. The newest copy becomes the
    // archive, and one older copy is kept. If the copies stayed in a save folder, they would be deleted with the save,
    // and a guest's save couldn't move there.
    void MoveFormerCopies() const;

private:
    struct Unfinished {
        std::string path;
        std::filesystem::file_time_type::duration age; // negative if the archive is older
    };

    bool Replace(const std::string& content, const std::function<bool(const std::string&)>& isUsable) const;
    bool KeepAsOlder() const;
    bool Holds(const std::string& content) const;
    std::vector<Unfinished> FindUnfinished() const;
    bool isOtherSaving(std::chrono::milliseconds waited) const;
    void RemoveLeftovers() const;

    static constexpr const char *archiveName = "SaveData.zip", *olderName = "SaveData.before.zip";

    std::string folder;
    std::string former; // where earlier versions kept the copies. In a data folder, this is the save folder itself
};
