#pragma once

#include <filesystem>

// Returns whether a power cut could destroy this file, or a file in this folder: true if it was written after its last
// fsync().
bool isAtRisk(const std::filesystem::path& path);

// While false, syncing a folder fails, as on some network drives.
extern bool canSyncFolders;
