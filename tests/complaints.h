// For tests that must not cause any warning or error.
#pragma once

#include "engine/log.h"

// Returns the warnings and errors in the log, each in a line.
inline std::string Complaints()
{
    std::string complaints;
    for (const LogLine& line : Log::Lines())
        if (line.level != LogLevel::Info) complaints += line.text + "\n";
    return complaints;
}
