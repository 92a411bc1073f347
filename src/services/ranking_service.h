// The server of the ranking: keeps the players' names and scores and answers what they ask (rank_protocol.h). The game
// runs one for itself; `emberwall --ranking` runs one for many.
//
// The legends of the wall stand on each board from the start (resources/Settings/RankingLegends.xml). Their names, and
// those of players who haven't chosen one, begin with '#': whoever shows them says them in his own language.
#pragma once

#include "engine/data_asset.h"
#include "engine/realtime_peer.h"
#include "engine/record_store.h"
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

    // What is left of a name without what nobody sees and what is too long. Only such names are taken, so that each
    // looks like no other.
    static std::string ToValidName(const std::string& wish);

    // The game that it serves.
    static int GameId();

    bool Open(int port, bool isPrivate) { return server.Open(port, RankProtocol::application, isPrivate); }
    int Port() const { return server.Port(); }
    // Answers what has arrived, and waits for the first so many milliseconds. What is answered was written before: with
    // a full disk, whoever wants to change something is sent away, and so are new players when one address brings too
    // many of them.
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
        std::set<Place> ofDay; // the places that were set on this day
        std::int64_t day = 0;
    };

    struct PastRecord {
        std::string file, player;
        std::optional<std::string> before;
    };

    void AddLegends();
    bool Admits(std::uint32_t address); // one more new player
    bool Write();
    void Change(const std::string& file, const std::string& player, std::string record);
    void TakeBack(std::size_t first); // the changes from this one on
    void Read(const std::string& file, const std::string& player);
    void Put(Board board, const std::string& player, std::optional<Place> place);
    void SetScore(Board board, const std::string& player, int score);
    std::string BoardText(Board board, int count, bool isLowestFirst, bool isDaily);
    const std::string& NameOf(const std::string& player);
    void Rename(const std::string& player, const std::string& name);
    void Remember(const std::string& player, const std::string& name);

    RecordStore records;
    RealtimeServer server;
    std::array<Ranking, EnumList<Board>().size()> rankings;
    std::unordered_map<std::string, std::string> nameOfPlayer, playerOfName;
    std::vector<PastRecord> changes;                  // not written yet
    std::unordered_map<std::uint32_t, int> newcomers; // by address
    Stopwatch sinceForgiving;
};
