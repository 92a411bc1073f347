// Durations, and the text formats of dates and durations.
//
//   FormatText("{0:yyyy-MM-dd}", WallClock::Now())                  "2026-12-22"
//   FormatText("{0:%d} d {0:hh\\:mm\\:ss}", TimeSpan::FromHours(51))  "2 d 03:00:00"
//
// Letters in patterns for dates:
//   yyyy yy   year                        HH H   hour, 0 to 23
//   MMMM MMM  month: December, Dec        hh h   hour, 1 to 12
//   MM M      month: 12                   tt     AM or PM
//   dddd ddd  day of the week             mm m   minute
//   dd d      day of the month            ss s   second
//                                         fff    fraction of a second
// Durations have d (days), h, m, s and f. A doubled letter adds a leading zero: "mm" gives 05. Characters after a
// backslash or in quotes are copied, and a pattern of a single letter needs a % before it.
#pragma once

#include "engine/game_time.h"

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A duration in ticks of 100 ns, the unit of the wall clock.
struct TimeSpan {
    std::int64_t ticks = 0;

    static TimeSpan FromMilliseconds(double milliseconds);
    static TimeSpan FromSeconds(double seconds) { return FromMilliseconds(seconds * 1000); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    // Reads "days", "hours:minutes", "hours:minutes:seconds" or "days.hours:minutes:seconds.fraction". Returns
    // `nullopt` for any other text.
    static std::optional<TimeSpan> Parse(std::string_view text);

    // Return one part of the duration: 26 hours have Days() 1 and Hours() 2.
    int Days() const { return static_cast<int>(ticks / (86400 * WallClock::ticksPerSecond)); }
    int Hours() const { return static_cast<int>(ticks / (3600 * WallClock::ticksPerSecond) % 24); }
    int Minutes() const { return static_cast<int>(ticks / (60 * WallClock::ticksPerSecond) % 60); }
    int Seconds() const { return static_cast<int>(ticks / WallClock::ticksPerSecond % 60); }
    // Returns the whole duration in seconds.
    double TotalSeconds() const { return static_cast<double>(ticks) / WallClock::ticksPerSecond; }

    auto operator<=>(const TimeSpan&) const = default;
};

// Formats a duration. Without a pattern, the result looks like "2.03:04:05", or "03:04:05" if it is less than a day.
std::string FormatValue(const TimeSpan& duration, std::string_view pattern = {});
// Formats a date. Without a pattern, or with "F", the result looks like "2026-12-22 23:51:29", which ParseDate can
// read.
std::string FormatValue(const DateTime& date, std::string_view pattern = {});
// Reads "2026-12-22" or "2026-12-22 23:51:29". Returns `nullopt` for any other text.
std::optional<DateTime> ParseDate(std::string_view text);

// Write and read a moment in saves, in UTC ticks. The text is the local time with its distance from UTC, such as
// "2026-12-22 23:51:29.000 +01:00", so that it means the same moment after a journey. Earlier versions wrote no
// distance. Their texts are read as the local time of the current time zone.
std::string ToStamp(std::int64_t utcTicks);
std::optional<std::int64_t> ParseStamp(std::string_view text);
