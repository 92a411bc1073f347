// A zip archive with one file in it, such as a copy of the player's save. If a function fails, a warning in the log
// says why. A power cut can still damage what these functions have just written, so write to a temporary file and move
// it to its place with Disk::MoveDurably.
#pragma once

#include <optional>
#include <string>

class Archive {
public:
    static constexpr std::size_t largest = 64 << 20; // bytes that Unpack accepts; a player's save has about 1 MB

    // Writes a new archive with this file in it. `note` becomes the archive's comment.
    static bool Pack(const std::string& file, const std::string& archive, const std::string& note);
    // Returns the archive's comment, or `nullopt` if the file isn't a zip archive.
    static std::optional<std::string> Note(const std::string& archive);
    // Extracts the file `name` to the path `target`. If that fails halfway, deletes the incomplete target.
    static bool Unpack(const std::string& archive, const std::string& name, const std::string& target);
};
