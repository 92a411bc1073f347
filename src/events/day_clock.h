// Reports the event "DateChange" when a new day begins. This resets the daily rewards and achievements.
#pragma once

#include "core/singleton.h"
#include "engine/game_time.h"

#include <cstdint>

class DATE : public Singleton<DATE> {
    CLASS(DATE, Singleton<DATE>)

    std::int64_t lastDate = 0; // in days, by local time

    static DateTime Now() { return WallClock::Now(); }

    // Setting the clock back to an earlier day is a change of date, too.
    void OnStart() override;
    void OnUpdate() override;
};
