/*
 * Reads the clocks and converts between ticks, UTC, local time and calendar dates. `stoppedAt`
 * replaces the system clock for the whole `WallClock` while it holds a time. The offset from UTC
 * depends on the UTC time, so ToLocal() can look it up directly, while ToUtc() has to try
 * candidates. `Stopwatch` takes a steady clock instead, which changes to the system date don't
 * disturb.
 */
#include "engine/game_time.h"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace {
std::optional<std::int64_t> stoppedAt;

std::int64_t Microseconds()
{
    if (Stopwatch::testMilliseconds) return *Stopwatch::testMilliseconds * 1000;
    return std::chrono::duration_cast<std::chrono::microseconds>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

// Returns by how many ticks local time is ahead of UTC at this UTC time.
std::int64_t Ahead(std::int64_t utcTicks)
{
    const auto seconds = static_cast<std::time_t>((utcTicks - WallClock::ticksAt1970) / WallClock::ticksPerSecond);
    std::tm local{};
    localtime_r(&seconds, &local);
    return local.tm_gmtoff * WallClock::ticksPerSecond;
}
}

std::int64_t WallClock::UtcTicks()
{
    if (stoppedAt) return *stoppedAt;
    const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return ticksAt1970 + std::chrono::duration_cast<std::chrono::nanoseconds>(sinceEpoch).count() / 100;
}

std::int64_t WallClock::ToLocal(std::int64_t utcTicks)
{
    return utcTicks + Ahead(utcTicks);
}

std::int64_t WallClock::ToUtc(std::int64_t localTicks)
{
    constexpr std::int64_t day = 86400 * ticksPerSecond;
    // Offsets are shorter than a day, so these two are taken before and after a clock change near
    // this date. The braces make minmax() return values; without them it would return references
    // to dead temporaries.
    const auto [less, more] = std::minmax({Ahead(localTicks - day), Ahead(localTicks + day)});
    const std::int64_t earlier = localTicks - more, later = localTicks - less;
    // Where clocks go back from +2 h to +1 h, 2:30 is both 0:30 and 1:30 UTC. Where they go
    // forward, 2:30 doesn't exist: neither candidate fits, and 1:30 UTC is returned, which is 3:30
    // local time.
    const bool isEarlier = ToLocal(earlier) == localTicks && (later > UtcTicks() || ToLocal(later) != localTicks);
    return isEarlier ? earlier : later;
}

DateTime WallClock::Now()
{
    return FromTicks(LocalTicks());
}

DateTime WallClock::FromTicks(std::int64_t ticks)
{
    using namespace std::chrono;
    using Ticks = duration<std::int64_t, std::ratio<1, ticksPerSecond>>;
    // floor() also rounds down before 1970, where a cast would round up. ToTicks() can't restore
    // the lost fraction of a millisecond.
    const sys_time<milliseconds> time{floor<milliseconds>(Ticks{ticks - ticksAt1970})};
    const auto day = floor<days>(time);
    const year_month_day date{day};
    const hh_mm_ss clock{time - day};
    const auto dayOfYear = (day - sys_days{date.year() / January / 1}).count() + 1;
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            static_cast<int>(clock.hours().count()),
            static_cast<int>(clock.minutes().count()),
            static_cast<int>(clock.seconds().count()),
            static_cast<int>(clock.subseconds().count()),
            static_cast<int>(dayOfYear)};
}

std::int64_t WallClock::ToTicks(const DateTime& date)
{
    using namespace std::chrono;
    // A day past the end of the month runs on: 31 April becomes 1 May. `dayOfYear` is ignored.
    const sys_days day{year{date.year} / date.month / date.day};
    const auto time = day.time_since_epoch() + hours{date.hour} + minutes{date.minute} + seconds{date.second} +
                      milliseconds{date.millisecond};
    return ticksAt1970 + duration_cast<milliseconds>(time).count() * 10'000;
}

void WallClock::Set(std::optional<std::int64_t> utcTicks)
{
    stoppedAt = utcTicks;
}

void WallClock::Advance(double seconds)
{
    if (stoppedAt) *stoppedAt += static_cast<std::int64_t>(seconds * ticksPerSecond);
}

void Stopwatch::Restart()
{
    started = Microseconds();
}

std::int64_t Stopwatch::Milliseconds() const
{
    // Subtract before dividing, so that only the result is rounded. Setting or clearing
    // `testMilliseconds` requires a Restart(), since `started` would come from the other clock.
    return (Microseconds() - started) / 1000;
}
