// The game's client of the ranking service (rank_protocol.h). Sends one request at a time, each over a connection of
// its own. A new request replaces a waiting request of the same kind. The kinds are queries, changes of the name, and
// scores for the same board.
//
//   RankDataController::SendRankRequest(RankDataOperationCode::QUERY_USERNAME, {}, Bind<&Board::TakeName>(this));
//
// A request isn't answered if it was replaced or if the service can't be reached. Scores and the name still arrive
// later: a minute after a failure, and at each start with a shared service, the client asks for all boards and sends
// what they lack.
#pragma once

#include "engine/callback.h"
#include "engine/game_time.h"
#include "engine/realtime_peer.h"
#include "engine/scene_object.h"
#include "services/rank_player.h"
#include "services/rank_protocol.h"

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class RankingService;

class RankDataController : public Behaviour, private RealtimePeer::Listener {
    CLASS(RankDataController, Behaviour)
    FIELDS_OF(Super, isLocalhost, serverAddress)
    RankDataController();
    ~RankDataController() override;

    using Response = Callback<void(int operation, const RealtimeValues& values)>;
    using BoardResponse = Callback<void(const RankPlayer::Board& board)>;

    bool isLocalhost = false;  // uses a separate ranking service on this computer (emberwall --ranking)
    std::string serverAddress; // host of a shared service; if empty, the game runs a service for itself

    static inline Ref<RankDataController> _instance;

    // Sends a request to the service. Adds the identities of the game and the device to `values`.
    static void SendRankRequest(int operation, RealtimeValues values = {}, Response response = {});

    // Asks for a board. If the board lacks the player's score, sends the score and calls `response` again with the new
    // board.
    static void AskForBoard(OmbrecastRankType type, BoardResponse response);

    bool isIdle() const { return !isBusy; }
    bool isWaitingForAnswer() const { return sent.has_value(); }

    void OnWake() override;
    void OnUpdate() override;

private:
    struct Request {
        RealtimeMessage message;
        Response response;
        bool Replaces(const Request& old) const;
    };

    static void ClaimName(const std::string& name, Callback<void(bool)> answer);
    static void SendMissingScores();
    static void RequestBoard(OmbrecastRankType type, int operation, BoardResponse response);
    void CheckNextBoard();
    void CheckAllBoards();
    void Connect();
    std::string Address();
    void OnStatusChanged(int status) override;
    void OnResponse(const RealtimeMessage& response) override;

    RealtimePeer peer;
    bool isBusy = false;       // from Connect() until the connection has ended
    bool wasConnected = false; // the current attempt to connect has succeeded
    std::deque<Request> waiting;
    std::optional<Request> sent; // the request that waits for its answer
    Stopwatch sinceSent;
    int tries = 0; // how often `sent` was sent
    std::unique_ptr<RankingService> ownService;

    Callback<void(bool)> onNameAnswered;      // empty once the service has answered for the current name
    std::vector<OmbrecastRankType> unchecked; // boards that may lack the player's score
    std::optional<Stopwatch> sinceFailure;    // since the last request that wasn't answered
};
