// Asks the publisher's ranking on the web for scores, boards and the player's name. Nothing uses it: the game's board
// asks the realtime service instead (rank_data_controller.h).
//
// Each function sends one request and calls `response` once. If resources/Settings/WebServices.xml has no address, or a
// request needs the device's identity and there is none, it calls `response` immediately, with a failure.
#pragma once

#include "engine/callback.h"

#include <string>
#include <vector>

struct RankData {
    int rank = 0;
    std::string username, recordvalue;
};

struct ResponseQueryRank {
    int recordid = 0;
    std::vector<RankData> recordarray;
};

class RankManager {
public:
    static inline std::string UserName; // the player's name, as last confirmed by the ranking

    static void SetBestRecord(int recordId, int recordValue, int orderBy);
    static void GetUserName(Callback<void(bool)> response);
    static void ModifyUserName(const std::string& newName, Callback<void(bool)> response);
    static void QueryBestRecord(int recordId, bool isDaily, Callback<void(int)> response);
    // After a failure, `response` receives false and an empty board.
    static void QueryRank(int recordId, bool isDaily, Callback<void(bool, const ResponseQueryRank&)> response,
                          int count, int orderBy);
};
