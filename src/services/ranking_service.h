// The ranking service: keeps the players' names and scores and answers what they ask (rank_protocol.h). The game runs
// one for itself; `emberwall --ranking` runs one for many.
//
// The legends of the wall stand on each board from the start (resources/Settings/RankingLegends.xml). Their names, and
// those of players who haven't chosen one, begin with '#': whoever shows them says them in his own language.
#pragma once

#include "platform/data_asset.h"
#include "platform/realtime_peer.h"
#include "platform/record_store.h"
#include "services/rank_protocol.h"

#include <array>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

class RankingLegends : public DataAsset {
    CLASS(RankingLegends, DataAsset)
    FIELDS(legends)

    struct Legend {
        FIELDS(name, Power, LevelPass, Level)
        std::string name; // "Hald" is told to players by the text "Rank_Legend_Hald"
        int Power = 0, LevelPass = 0, Level = 0;
    };
    std::vector<Legend> legends;
};

class RankingService {
public:
    static constexpr int mostPlaces = 100;         // of a board in one answer
    static constexpr std::size_t longestName = 24; // in characters

    // The records lie in this file of the data folder.
    explicit RankingService(const std::string& file);

    // The game that it serves.
    static int GameId();

    bool Open(int port, bool isPrivate) { return server.Open(port, RankProtocol::application, isPrivate); }
    int Port() const { return server.Port(); }
    // Answers what has arrived, and waits for the first so many milliseconds. What is answered was written before.
    void Serve(int milliseconds = 0);

    // To one request; none to what makes no sense.
    std::optional<RealtimeMessage> Answer(const RealtimeMessage& request);

    // Serves the network until the process is asked to end, and returns its exit code.
    static int Run();

private:
    using Board = OmbrecastRankType;
    struct Place {
        int score;
        std::int64_t time; // who came first stands first
        std::string player;
        bool operator<(const Place& other) const;
    };
    struct Ranking {
        std::set<Place> places;
        std::unordered_map<std::string, std::set<Place>::iterator> ofPlayer;
    };

    void AddLegends();
    void Put(Board board, Place place);
    void SetScore(Board board, const std::string& player, int score);
    std::string BoardText(Board board, int count, bool isLowestFirst, bool isDaily) const;
    const std::string& NameOf(const std::string& player);
    void Rename(const std::string& player, const std::string& name);
    void Remember(const std::string& player, const std::string& name);

    RecordStore records;
    RealtimeServer server;
    std::array<Ranking, EnumList<Board>().size()> rankings;
    std::unordered_map<std::string, std::string> nameOfPlayer, playerOfName;
};
