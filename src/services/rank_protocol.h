// The messages between the game and the ranking service. The codes must not change: other versions of the game use
// them.
#pragma once

#include "engine/enum.h"
#include "engine/realtime_message.h"

#include <string>

// The boards. Requests contain their names, not their numbers.
ENUM(OmbrecastRankType, Power, LevelPass, Level)

// One request can combine several operations with `|`. The answer then contains the values of all of them.
struct RankDataOperationCode {
    enum : std::uint8_t {
        QUERY_USERNAME = 2,  // returns the player's name on the boards
        MODIFY_USERNAME = 4, // changes the name to USERNAME, unless another player has it; returns the current name
        QUERY_RANK_DATA = 8, // returns the board RECORD_ID
        SET_RANK_DATA = 16,  // sets the player's score on the board RECORD_ID to RECORD_VALUE
    };
};

struct RankDataParamCode {
    enum : std::uint8_t {
        GAME_ID = 0,      // the game's number; a service refuses requests for other games
        UNICODE = 1,      // the device's identity. Whoever knows it can act as the player, so answers never contain it
        USERNAME = 2,     // the player's name on the boards
        RECORD_ID = 3,    // a board's name, such as "Power"
        RECORD_VALUE = 4, // a score; in an answer, the whole board as a sorted JSON object of names and scores
        QUERY_COUNT = 5,  // the most players that the answer may list
        ORDER_BY = 6,     // 0: the highest score first; otherwise the lowest
        QUERY_IS_DAILY = 7, // 1: only players whose score was set today (UTC)
    };
};

struct RankProtocol {
    static constexpr int port = 5055;
    static constexpr const char* application = "RankDataManager";
};

struct CommonExtension {
    // Returns a value as text, or an empty text if it is missing.
    static std::string GetStringData(const RealtimeValues& values, std::uint8_t code)
    {
        const auto found = values.find(code);
        if (found == values.end()) return {};
        const auto* text = std::get_if<std::string>(&found->second);
        return text ? *text : std::to_string(std::get<std::int32_t>(found->second));
    }
};
