// The player's name on the ranking boards, and the scores that were last sent there.
#pragma once

#include "services/rank_protocol.h"

#include <string>

struct RankPlayer {
    static inline std::string UserName; // empty until the service has answered
    // Translates names that the service has chosen for players without a name of their own, and the names of the
    // legends (ranking_service.h). Returns other names unchanged.
    static std::string ShownName(const std::string& name);
    static void TakeUserName(const RealtimeValues& answer);

    // Return or set the scores that were last sent. The ranking board compares them with its lines to find the player's
    // own line. They are stored as preferences.
    static int LocalStorePower();
    static void SetLocalStorePower(int score);
    static int LocalStoreStage();
    static int LocalStoreLevel();
    static void SetLocalStoreLevel(int level);
};
