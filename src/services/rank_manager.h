// Asks the publisher's ranking on the web for best records, boards and the player's name there. No screen uses it yet:
// the game's own board asks the realtime service instead (rank_data_controller.h).
//
// Each operation is one request, answered once and later; without a device identity, or without an address in
// resources/Settings/WebServices.xml, at once and with a failure.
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
    static inline std::string UserName; // as last heard

    static void SetBestRecord(int recordId, int recordValue, int orderBy);
    static void GetUserName(Callback<void(bool)> response);
    static void ModifyUserName(const std::string& newName, Callback<void(bool)> response);
    static void QueryBestRecord(int recordId, bool isDaily, Callback<void(int)> response);
    // The board is empty on a failure.
    static void QueryRank(int recordId, bool isDaily, Callback<void(bool, const ResponseQueryRank&)> response,
                          int count, int orderBy);
};
