#include "events/day_clock.h"

#include "events/events.h"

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
    const std::int64_t today = Today();
    if (today == lastDate) return;
    lastDate = today;
    Events::DateChange.Report();
}
