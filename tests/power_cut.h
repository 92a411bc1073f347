#pragma once

#include <filesystem>

// Returns whether a power cut could destroy this file: true if it was written after its last fsync().
bool isAtRisk(const std::filesystem::path& path);
