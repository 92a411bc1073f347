// Files that come whole: a kill or a power cut leaves what was there before, or what takes its place. What fails leaves
// all as it was; errno says why.
#pragma once

#include <string>
#include <string_view>

struct Disk {
    // Gives a file, or a folder with all that is in it, another name, in place of a file that has it. Afterwards no
    // power cut takes any of it back, so that older things may be deleted. It waits for the disk: call it behind a
    // mask.
    static bool MoveDurably(const std::string& from, const std::string& to);
    // The same with a file of this content. Without `isWaiting` a power cut within the next half minute may leave it
    // empty: for a new one, which has nothing to lose yet.
    static bool WriteDurably(const std::string& path, std::string_view content, bool isWaiting = true);
};
