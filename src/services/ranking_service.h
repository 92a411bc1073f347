// The ranking's server. It stores the players' names and scores and answers their requests (rank_protocol.h). Without a
// shared service the game runs one for itself; `emberwall --ranking` runs a shared one.
//
// Invented players, the legends, are on every board from the start (resources/Settings/RankingLegends.xml). Their
// names, and those given to players who haven't chosen one, begin with '#' and are translated by the game
// (RankPlayer::ShownName).
#pragma once

#include "engine/data_asset.h"
#include "engine/realtime_peer.h"
#include "engine/record_store.h"
#include "services/rank_protocol.h"

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

class RankingLegends : public DataAsset {
    CLASS(RankingLegends, DataAsset)
    FIELDS(legends)

    struct Legend {
        FIELDS(name, Power, LevelPass, Level)
        std::string name; // the end of a translation term: "Hald" for "Rank_Legend_Hald"
        int Power = 0, LevelPass = 0, Level = 0;
    };
    std::vector<Legend> legends;
};

class RankingService {
public:
    static constexpr int mostPlaces = 100;         // players in one answer
    static constexpr std::size_t longestName = 24; // in characters

    // `file` is the name of the file in the data folder that stores the records.
    explicit RankingService(const std::string& file);
    ~RankingService() { records.Sync(); } // writes the backup

    // Returns a name without invisible characters, cut to `longestName`, and without any '#' at the beginning, since
    // that marks the service's own names. The service only accepts names that this function leaves unchanged, so that
    // no two names look the same.
    static std::string ToValidName(const std::string& wish);

    // Returns the number of this game. Requests for other games are refused.
    static int GameId();

    bool Open(int port, bool isPrivate) { return server.Open(port, RankProtocol::application, isPrivate); }
    int Port() const { return server.Port(); }
    // Waits up to `milliseconds` for requests, writes the changes that they ask for, and then sends the answers.
    // Changes that can't be written stay in memory, and a later call tries again.
    void Serve(int milliseconds = 0);

    // Returns the answer to a request, or `nullopt` if the request is invalid.
    std::optional<RealtimeMessage> Answer(const RealtimeMessage& request);

    // Runs a shared service until the process receives SIGINT or SIGTERM. Returns the exit code.
    static int Run();

private:
    using Board = OmbrecastRankType;
    struct Score {
        int value;
        std::int64_t time; // when it was set; of equal scores the oldest is first
    };

    void AddLegends();
    void Change(const std::string& file, const std::string& player, std::string record);
    void Read(const std::string& file, const std::string& player);
    void SetScore(Board board, const std::string& player, int score);
    std::string BoardText(Board board, int count, bool isLowestFirst, bool isDaily);
    const std::string& NameOf(const std::string& player);
    void Rename(const std::string& player, const std::string& name);
    void Remember(const std::string& player, const std::string& name);

    RecordStore records;
    RealtimeServer server;
    std::map<Board, std::map<std::string, Score>> scores; // by player
    std::unordered_map<std::string, std::string> nameOfPlayer, playerOfName;
};
