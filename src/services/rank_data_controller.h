// The game's client of the ranking service (rank_protocol.h). It connects for each request, sends it, hands on the
// answer and leaves. One request is on its way at a time. Of those that wait, a new question replaces the older one, a
// new name the older name, and a new score the older one of its board; what is replaced is never answered.
//
//   RankDataController::SendRankRequest(RankDataOperationCode::QUERY_USERNAME, {}, Bind<&Board::TakeName>(this));
//
// Nobody answers while the service can't be reached.
#pragma once

#include "engine/callback.h"
#include "engine/game_time.h"
#include "engine/realtime_peer.h"
#include "engine/scene_object.h"
#include "services/rank_protocol.h"

#include <deque>
#include <memory>
#include <optional>
#include <string>

class RankingService;

class RankDataController : public Behaviour, private RealtimePeer::Listener {
    CLASS(RankDataController, Behaviour)
    FIELDS_OF(Super, isLocalhost, serverAddress)
    RankDataController();
    ~RankDataController() override;

    using Response = Callback<void(int operation, const RealtimeValues& values)>;

    bool isLocalhost = false;  // asks the service that runs by itself on this machine
    std::string serverAddress; // of the service; empty: the game has one of its own

    static inline Ref<RankDataController> _instance;

    // Who asks, and for which game, is filled in.
    static void SendRankRequest(int operation, RealtimeValues values = {}, Response response = {});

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

    void Connect();
    std::string Address();
    void OnStatusChanged(int status) override;
    void OnResponse(const RealtimeMessage& response) override;

    RealtimePeer peer;
    bool isBusy = false;         // from the first step of connecting until the connection is gone
    bool wasConnected = false;   // since then
    std::deque<Request> waiting; // each for a connection of its own
    std::optional<Request> sent; // and not answered yet
    Stopwatch sinceSent;
    int tries = 0;
    std::unique_ptr<RankingService> ownService;
};
