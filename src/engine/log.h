// Messages for developers, printed to the terminal and kept in memory. Tests check their texts.
#pragma once

#include "engine/enum.h"

#include <exception>
#include <string>
#include <string_view>
#include <vector>

ENUM(LogLevel, Info, Warning, Error)

struct LogLine {
    LogLevel level;
    std::string text;
};

class Log {
public:
    static void Info(std::string text) { Write(LogLevel::Info, std::move(text)); }
    static void Warning(std::string text) { Write(LogLevel::Warning, std::move(text)); }
    static void Error(std::string text) { Write(LogLevel::Error, std::move(text)); }

    // Returns the latest lines, oldest first. At least the last 4000 are kept.
    static const std::vector<LogLine>& Lines();
    // Returns whether a line of this level or a more severe one contains `part`.
    static bool Has(LogLevel level, const std::string& part);
    static void Clear();

    // If false, only errors are printed. Lines() contains all messages in any case.
    static inline bool showsNotes = true;

private:
    static void Write(LogLevel level, std::string text);
};

// Calls the operation. If it throws an exception, logs that as an error of `who`, so that the rest of the frame can
// still run.
template <class Callback>
void RunSafely(std::string_view who, const Callback& operation)
{
    try {
        operation();
    } catch (const std::exception& failure) {
        Log::Error(std::string(who) + ": " + failure.what());
    }
}
