#include "events/day_clock.h"

#include "events/events.h"

#include <ctime>

DEFINE_CLASS(DATE)

namespace {
std::int64_t Today()
{
    return WallClock::LocalTicks() / (WallClock::ticksPerSecond * 24 * 60 * 60);
}
}

void DATE::OnStart()
{
    lastDate = Today();
}

void DATE::OnUpdate()
{
    tzset(); // Otherwise, local time would stay that of the time zone in which the game was started.
    const std::int64_t today = Today();
    if (today == lastDate) return;
    lastDate = today;
    Events::DateChange.Report();
}
