// For tests in which nothing may go wrong unnoticed.
#pragma once

#include "engine/log.h"

// The warnings and errors of the log, a line each.
inline std::string Complaints()
{
    std::string complaints;
    for (const LogLine& line : Log::Lines())
        if (line.level != LogLevel::Info) complaints += line.text + "\n";
    return complaints;
}
