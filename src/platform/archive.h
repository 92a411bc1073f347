// One file in a zip archive. Each operation says in the log why it failed.
#pragma once

#include <optional>
#include <string>

class Archive {
public:
    static constexpr std::size_t largest = 64 << 20; // bytes that are unpacked; a player's whole save has one million

    // The archive is there whole or as it was before. `note` says whose it is.
    static bool Pack(const std::string& file, const std::string& archive, const std::string& note);
    // None for what is no archive.
    static std::optional<std::string> Note(const std::string& archive);
    // Takes out the file of this name, in place of `target`. It is whole or not there at all.
    static bool Unpack(const std::string& archive, const std::string& name, const std::string& target);
};
