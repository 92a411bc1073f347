// Reports the event "DateChange" when a new day begins. The event resets the daily rewards and achievements.
#pragma once

#include "core/singleton.h"
#include "engine/game_time.h"

#include <cstdint>

class DATE : public Singleton<DATE> {
    CLASS(DATE, Singleton<DATE>)

    std::int64_t lastDate = 0; // in days, by local time

    static DateTime Now() { return WallClock::Now(); }

    void OnStart() override;
    // Reports "DateChange" for any change of the date, even if the device's clock is set back to an earlier day.
    void OnUpdate() override;
};
