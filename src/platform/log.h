// What the game says to its developers. The texts are part of its behaviour: tests read them.
#pragma once

#include "platform/enum.h"

#include <string>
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

private:
    static void Write(LogLevel level, std::string text);
};
