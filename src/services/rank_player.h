// The player's name on the ranking boards, and the scores that were last sent there.
#pragma once

#include "services/rank_protocol.h"

#include <string>

struct RankPlayer {
    static inline std::string UserName; // empty until the service has answered
    // Translates names that the service has given, such as those of players who haven't chosen one. Returns other names
    // unchanged.
    static std::string ShownName(const std::string& name);
    static void TakeUserName(const RealtimeValues& answer);

    // The board finds the player's own line by these. They are preferences of the device.
    static int LocalStorePower();
    static void SetLocalStorePower(int score);
    static int LocalStoreStage();
    static int LocalStoreLevel();
    static void SetLocalStoreLevel(int level);
};
