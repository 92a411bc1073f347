// The player's name and scores for the ranking boards.
#pragma once

#include "services/rank_protocol.h"

#include <optional>
#include <string>
#include <vector>

struct RankPlayer {
    static constexpr int MAX_ITEM_COUNT = 100; // maximum number of lines on a board
    struct Entry {
        std::string name;
        int score;
    };
    using Board = std::vector<Entry>;
    // Returns the board that an answer of the service contains, or `nullopt` if it contains none.
    static std::optional<Board> ReadBoard(const RealtimeValues& answer);

    static inline std::string UserName;    // empty until the service has answered
    static inline std::string ClaimedName; // the name that the player wants; the service refuses it if another has it
    // Translates names that the service has chosen for players without a name of their own, and the names of the
    // legends (ranking_service.h). Returns other names unchanged.
    static std::string ShownName(const std::string& name);
    static void TakeUserName(const RealtimeValues& answer);

    // Return or set the player's scores, which are stored as preferences.
    static int LocalStorePower();
    static void SetLocalStorePower(int score);
    static int LocalStoreStage();
    static int LocalStoreLevel();
    static void SetLocalStoreLevel(int level);
    static int StoredScore(OmbrecastRankType type);
    // Returns whether a board lacks the player, or has a lower score for them than StoredScore().
    static bool isBehind(OmbrecastRankType type, const Board& board);
};
