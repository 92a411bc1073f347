// Milliseconds and the game's own ticks as durations and dates. No screen uses them yet. A tick of the game is 5 hours
// of its calendar, which began with the year 1970.
#pragma once

#include "core/dates.h"

#include <cstdint>
#include <string>
#include <string_view>

struct TimeExtension {
    static TimeSpan ToRealTimeSpan(double milliseconds) { return TimeSpan::FromMilliseconds(milliseconds); }
    static TimeSpan ToGameTimeSpan(std::int64_t tick);
    static DateTime ToGameDateTime(std::int64_t tick);
    // The duration or date as {0} of the format, with the names of days and months translated.
    static std::string ToGameTimeSpanFormatted(std::int64_t tick, std::string_view format);
    static std::string ToGameDateTimeFormatted(std::int64_t tick, std::string_view format);
};
