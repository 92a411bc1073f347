// What the game says to its developers. The texts are part of its behaviour: tests read them.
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

    // The last lines, oldest first; a few thousand are kept.
    static const std::vector<LogLine>& Lines();
    // Whether a line of this level, or any above, contains `part`.
    static bool Has(LogLevel level, const std::string& part);
    static void Clear();

    // The game itself tells who plays only what went wrong.
    static inline bool showsNotes = true;

private:
    static void Write(LogLevel level, std::string text);
};

// Runs an operation of `who`. What it throws becomes an error in the log, so that one fault doesn't take
// the rest of the frame with it.
template <class Callback>
void RunSafely(std::string_view who, const Callback& operation)
{
    try {
        operation();
    } catch (const std::exception& failure) {
        Log::Error(std::string(who) + ": " + failure.what());
    }
}
