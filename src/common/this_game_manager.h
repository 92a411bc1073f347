// Keeps a few counters of this device over pauses and restarts.
#pragma once

#include "engine/scene_object.h"

#include <string>

class ThisGameManager : public Behaviour {
    CLASS(ThisGameManager, Behaviour)

    static constexpr const char* PREF_FIRST_DATE = "first_date";
    static inline int Playtimes = 0;

    // How many units the altar takes apart at once.
    static int currAlterNum();
    static void SetCurrAlterNum(int value);
    // When the game was last left.
    static std::string ExitTime();
    static void SetExitTime(const std::string& value);
    // Whether today is the player's first day.
    static bool IsFirstDater();

    void OnStart() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;
};
