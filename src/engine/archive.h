// One file in a zip archive. Each operation says in the log why it failed. What they write may still be on its way to
// the disk: Disk::Move puts it in another file's place.
#pragma once

#include <optional>
#include <string>

class Archive {
public:
    static constexpr std::size_t largest = 64 << 20; // bytes that are unpacked; a player's whole save has one million

    // `note` says whose it is.
    static bool Pack(const std::string& file, const std::string& archive, const std::string& note);
    // None for what is no archive.
    static std::optional<std::string> Note(const std::string& archive);
    // Takes out the file of this name. What fails leaves no target.
    static bool Unpack(const std::string& archive, const std::string& name, const std::string& target);
};
