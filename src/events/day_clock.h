// Watches the calendar: the daily rewards and achievements begin anew on the event "DateChange".
#pragma once

#include "core/singleton.h"
#include "engine/game_time.h"

#include <cstdint>

class DATE : public Singleton<DATE> {
    CLASS(DATE, Singleton<DATE>)

    std::int64_t lastDate = 0; // in days, by the local clock

    static DateTime Now() { return WallClock::Now(); }

    // A clock set back to another day counts as a change too.
    void OnStart() override;
    void OnUpdate() override;
};
