// Replaces files safely: if the game is killed or the power fails, there is either the old file or the complete new
// one. If a function fails, it returns false and sets errno, and the old file stays.
#pragma once

#include <string>
#include <string_view>

struct Disk {
    // Renames a file, and replaces a file that already has the new name. Returns after the disk has stored everything,
    // so that older copies can be deleted. This takes a while: call it while a loading mask covers the screen.
    static bool MoveDurably(const std::string& from, const std::string& to);
    // Creates or replaces a file with this content.
    static bool WriteDurably(const std::string& path, std::string_view content);
};
