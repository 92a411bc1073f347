// The player as the ranking service knows him, and what was last sent to each board.
#pragma once

#include "services/rank_protocol.h"

#include <string>

struct RankPlayer {
    // His name, once the service has answered; ShownName is for players' eyes.
    static inline std::string UserName;
    static std::string ShownName(const std::string& name);
    static void TakeUserName(const RealtimeValues& answer);

    // His own line is found by these.
    static int LocalStorePower();
    static void SetLocalStorePower(int score);
    static int LocalStoreStage();
    static int LocalStoreLevel();
    static void SetLocalStoreLevel(int level);
};
