/*
 * Prints messages and keeps them in one list. Info goes to the standard output, warnings and
 * errors to the error output.
 */
#include "engine/log.h"

#include <algorithm>
#include <cstdio>

namespace {
constexpr std::size_t keptLines = 4000;

std::vector<LogLine>& KeptLines()
{
    static std::vector<LogLine> lines;
    return lines;
}
}

const std::vector<LogLine>& Log::Lines()
{
    return KeptLines();
}

bool Log::Has(LogLevel level, const std::string& part)
{
    return std::any_of(Lines().begin(), Lines().end(), [&](const LogLine& line) {
        return line.level >= level && line.text.find(part) != std::string::npos;
    });
}

void Log::Clear()
{
    KeptLines().clear();
}

void Log::Write(LogLevel level, std::string text)
{
    auto& lines = KeptLines();
    // Drops old lines in blocks, so that not every message has to shift the whole list: at 8000
    // lines the oldest 4000 go, and the new one makes 4001.
    if (lines.size() >= 2 * keptLines) lines.erase(lines.begin(), lines.end() - keptLines);
    const bool isShown = level == LogLevel::Error || showsNotes;
    if (isShown && level == LogLevel::Info)
        std::printf("%s\n", text.c_str());
    else if (isShown)
        std::fprintf(stderr, "%s: %s\n", level == LogLevel::Warning ? "warning" : "error", text.c_str());
    lines.push_back({level, std::move(text)});
}
