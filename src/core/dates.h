// Durations, and how dates and durations are written and read.
//
//   FormatText("{0:yyyy-MM-dd}", WallClock::Now())                  "2026-12-22"
//   FormatText("{0:%d} d {0:hh\\:mm\\:ss}", TimeSpan::FromHours(51))  "2 d 03:00:00"
//
// Patterns for dates: yyyy yy · MMMM MMM MM M (December Dec 12) · dddd ddd dd d (Tuesday Tue 22) ·
// HH H · hh h (of twelve) · mm m · ss s · fff · tt (AM, PM). For durations: d (whole days) · hh h · mm m ·
// ss s · fff. A doubled letter pads with zero, a backslash or quotes keep what follows as it stands, and
// % begins a pattern of one letter.
#pragma once

#include "engine/game_time.h"

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A length of time in ticks of 100 ns, as the wall clock counts them.
struct TimeSpan {
    std::int64_t ticks = 0;

    static TimeSpan FromMilliseconds(double milliseconds);
    static TimeSpan FromSeconds(double seconds) { return FromMilliseconds(seconds * 1000); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    // Reads "days", "hours:minutes", "hours:minutes:seconds" or "days.hours:minutes:seconds.fraction";
    // none when it is anything else.
    static std::optional<TimeSpan> Parse(std::string_view text);

    // The parts of its text: 26 hours are 1 day and 2 hours.
    int Days() const { return static_cast<int>(ticks / (86400 * WallClock::ticksPerSecond)); }
    int Hours() const { return static_cast<int>(ticks / (3600 * WallClock::ticksPerSecond) % 24); }
    int Minutes() const { return static_cast<int>(ticks / (60 * WallClock::ticksPerSecond) % 60); }
    int Seconds() const { return static_cast<int>(ticks / WallClock::ticksPerSecond % 60); }
    // All of it.
    double TotalSeconds() const { return static_cast<double>(ticks) / WallClock::ticksPerSecond; }

    auto operator<=>(const TimeSpan&) const = default;
};

// Without a pattern "2.03:04:05", the days only when there are any.
std::string FormatValue(const TimeSpan& duration, std::string_view pattern = {});
// Without a pattern "2026-12-22 23:51:29", which ParseDate reads back; "F" means the same.
std::string FormatValue(const DateTime& date, std::string_view pattern = {});
// Reads "2026-12-22", with or without a time behind it; none when it is anything else.
std::optional<DateTime> ParseDate(std::string_view text);
