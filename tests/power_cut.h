// Whether a power cut now would take anything of a file, or of all files in a folder: the disk has not confirmed them
// since they were last written.
#pragma once

#include <filesystem>

bool isAtRisk(const std::filesystem::path& path);

// While false, syncing a folder fails, as on some network drives.
extern bool canSyncFolders;
