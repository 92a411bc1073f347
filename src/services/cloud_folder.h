// The cloud: a folder for copies of the players' saves. It is "Cloud" in the data folder, or the folder that
// $EMBERWALL_CLOUD names (if that is a data folder, "Cloud" in it). Games with different data folders may share it.
// Each keeps its own last two copies there and never changes those of the others, so no computer can lose another one's
// copy.
#pragma once

#include <string>
#include <vector>

class CloudFolder {
public:
    // `identity` is the player's, such as "Player-mara".
    explicit CloudFolder(const std::string& identity);

    const std::string& path() const { return folder; } // ends with a slash
    // Returns whether the copies are in the data folder itself, so that they are lost with it.
    bool isInDataFolder() const;
    // Returns the paths of all copies of the player's save, the newest first.
    std::vector<std::string> FindCopies() const;
    // Saves a new copy with this content. Returns false if that fails or if the folder can't be read.
    bool Save(const std::string& content) const;

private:
    std::string folder;
};
