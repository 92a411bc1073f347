// Asks the publisher's ranking on the web for scores, boards and the player's name. Nothing uses it: the game's board
// asks the realtime service instead (rank_data_controller.h).
//
// Each function sends one request, and its answer is called once. If resources/Settings/WebServices.xml has no address,
// or the device no identity, the answer is called immediately, with a failure.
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
    static inline std::string UserName; // as in the last answer

    static void SetBestRecord(int recordId, int recordValue, int orderBy);
    static void GetUserName(Callback<void(bool)> response);
    static void ModifyUserName(const std::string& newName, Callback<void(bool)> response);
    static void QueryBestRecord(int recordId, bool isDaily, Callback<void(int)> response);
    // After a failure the board is empty.
    static void QueryRank(int recordId, bool isDaily, Callback<void(bool, const ResponseQueryRank&)> response,
                          int count, int orderBy);
};
