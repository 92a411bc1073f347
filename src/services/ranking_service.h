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

    // Returns a name without invisible characters, cut to `longestName`, and without any '#' at the beginning, since
    // that marks the service's own names. The service only accepts names that this function leaves unchanged, so that
    // no two names look the same.
    static std::string ToValidName(const std::string& wish);

    // Returns the number of this game. Requests for other games are refused.
    static int GameId();

    bool Open(int port, bool isPrivate) { return server.Open(port, RankProtocol::application, isPrivate); }
    int Port() const { return server.Port(); }
    // Waits up to `milliseconds` for requests, and answers them. Writes all changes to the disk before it answers.
    // Refuses requests for changes that can't be written, for example because the disk is full. Also refuses new
    // players if too many have come from the same address.
    void Serve(int milliseconds = 0);

    // Returns the answer to a request, or `nullopt` if the request is invalid.
    std::optional<RealtimeMessage> Answer(const RealtimeMessage& request);

    // Runs a shared service until the process receives SIGINT or SIGTERM. Returns the exit code.
    static int Run();

private:
    using Board = OmbrecastRankType;
    struct Place {
        int score;
        std::int64_t time; // when the score was set; of equal scores the oldest is first
        std::string player;
        bool operator<(const Place& other) const;
    };
    struct Ranking {
        std::set<Place> places;
        std::unordered_map<std::string, std::set<Place>::iterator> ofPlayer;
        std::set<Place> ofDay; // the places whose scores were set on `day`
        std::int64_t day = 0;  // the last day for which a daily board was requested
    };

    struct PastRecord { // a record as it was before a change, for undoing the change
        std::string file, player;
        std::optional<std::string> before;
    };

    void AddLegends();
    bool AdmitNewPlayer(std::uint32_t address);
    bool Write();
    void Change(const std::string& file, const std::string& player, std::string record);
    void Undo(std::size_t first); // undoes all changes from this index on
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
    std::vector<PastRecord> changes;                  // not written yet, the oldest first
    std::unordered_map<std::uint32_t, int> newcomers; // recent new players by address
    Stopwatch sinceForgiving;                         // since `newcomers` were last reduced
};
