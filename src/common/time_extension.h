// Converts milliseconds and game ticks to durations and dates. One game tick is 5 hours in the calendar of the game,
// which begins in 1970. Not used yet.
#pragma once

#include "core/dates.h"

#include <cstdint>
#include <string>
#include <string_view>

struct TimeExtension {
    static TimeSpan ToRealTimeSpan(double milliseconds) { return TimeSpan::FromMilliseconds(milliseconds); }
    static TimeSpan ToGameTimeSpan(std::int64_t tick);
    static DateTime ToGameDateTime(std::int64_t tick);
    // Format a duration or a date, which is {0} in `format`, and translate the names of days and months.
    static std::string ToGameTimeSpanFormatted(std::int64_t tick, std::string_view format);
    static std::string ToGameDateTimeFormatted(std::int64_t tick, std::string_view format);
};
