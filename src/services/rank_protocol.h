// What the game and the ranking service tell each other. The codes are fixed: clients of other versions speak them too.
#pragma once

#include "engine/enum.h"
#include "engine/realtime_message.h"

#include <string>

// The boards. They are asked for by name.
ENUM(OmbrecastRankType, Power, LevelPass, Level)

// Operations may be combined: their sum does all of them, and one answer carries what each has to say.
struct RankDataOperationCode {
    enum : std::uint8_t {
        QUERY_USERNAME = 2,  // by which name the boards list the player
        MODIFY_USERNAME = 4, // takes USERNAME, unless somebody else has it; answers the name that counts now
        QUERY_RANK_DATA = 8, // a board: names with their scores, in order, as a JSON object
        SET_RANK_DATA = 16,  // the player's score becomes RECORD_VALUE
    };
};

struct RankDataParamCode {
    enum : std::uint8_t {
        GAME_ID = 0,        // a number: one service may know several games
        UNICODE = 1,        // which device asks. It stands for the player, so nobody else is told
        USERNAME = 2,       // what the boards call the player
        RECORD_ID = 3,      // the board's name
        RECORD_VALUE = 4,   // a number; in the answer to QUERY_RANK_DATA the board
        QUERY_COUNT = 5,    // how many places of the board
        ORDER_BY = 6,       // 0: the highest score first, else the lowest
        QUERY_IS_DAILY = 7, // 1: only who has set a record today
    };
};

struct RankProtocol {
    static constexpr int port = 5055;
    static constexpr const char* application = "RankDataManager";
    // Earlier versions of the game gave every device this identity. It stands for no player.
    static constexpr const char* sharedIdentity = "X8X8";
};

struct CommonExtension {
    // A value as text, numbers in their usual form; empty when it isn't there.
    static std::string GetStringData(const RealtimeValues& values, std::uint8_t code)
    {
        const auto found = values.find(code);
        if (found == values.end()) return {};
        const auto* text = std::get_if<std::string>(&found->second);
        return text ? *text : std::to_string(std::get<std::int32_t>(found->second));
    }
};
