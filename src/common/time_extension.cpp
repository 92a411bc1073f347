/*
 * Scales game ticks to clock ticks, adds them to the calendar's origin to get a date, and
 * translates names only after the value has been formatted.
 */
#include "common/time_extension.h"

#include "common/translation.h"
#include "core/env.h"
#include "core/format.h"

TimeSpan TimeExtension::ToGameTimeSpan(std::int64_t tick)
{
    // With 5 hours per game tick, tick 2 gives 10 hours, which is 36000 seconds in clock ticks.
    return {tick * Env::GAMETIME_HOURS_PER_GLOBAL_TICK * 3600 * WallClock::ticksPerSecond};
}

DateTime TimeExtension::ToGameDateTime(std::int64_t tick)
{
    const DateTime origin{
        Env::GAMETIME_ORIGIN_YEAR, Env::GAMETIME_ORIGIN_MONTH, Env::GAMETIME_ORIGIN_DAY, 0, 0, 0, 0, 0};
    return WallClock::FromTicks(WallClock::ToTicks(origin) + ToGameTimeSpan(tick).ticks);
}

std::string TimeExtension::ToGameTimeSpanFormatted(std::int64_t tick, std::string_view format)
{
    return Translation::Replace(FormatText(format, ToGameTimeSpan(tick)), Translation::culture());
}

std::string TimeExtension::ToGameDateTimeFormatted(std::int64_t tick, std::string_view format)
{
    return Translation::Replace(FormatText(format, ToGameDateTime(tick)), Translation::culture());
}
