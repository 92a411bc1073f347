// Saves a few values on this device, such as the time when the player last left the game.
#pragma once

#include "engine/scene_object.h"

#include <string>

class ThisGameManager : public Behaviour {
    CLASS(ThisGameManager, Behaviour)

    static constexpr const char* PREF_FIRST_DATE = "first_date";
    static inline int Playtimes = 0;

    // Return or set how many units the altar can salvage at the same time.
    static int currAlterNum();
    static void SetCurrAlterNum(int value);
    // Return or set when the player last left the game.
    static std::string ExitTime();
    static void SetExitTime(const std::string& value);
    // Returns whether today is the player's first day. Always false so far: no code saves the first date.
    static bool IsFirstDater();

    void OnStart() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;
};
