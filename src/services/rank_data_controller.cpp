#include "services/rank_data_controller.h"

#include "common/platform_services.h"
#include "engine/preferences.h"
#include "services/pavo_sdk.h"
#include "services/rank_player.h"
#include "services/ranking_service.h"

#include <utility>

DEFINE_CLASS(RankDataController)

using Code = RankDataOperationCode;
using Key = RankDataParamCode;

// The preference that stores the device's identity as soon as the service has confirmed a score for it.
static constexpr const char* rankedIdentity = "ranked_identity";
// Milliseconds until the game stops waiting for an answer, and until it repeats a request, because a datagram may get
// lost.
static constexpr int patience = 5000, untilRetry = 1000;

// --- functions of PlatformServices

static void SendRecord(std::string record, int value)
{
    if (record == "Power") RankPlayer::SetLocalStorePower(value);
    RankDataController::SendRankRequest(Code::SET_RANK_DATA, {{Key::RECORD_ID, record}, {Key::RECORD_VALUE, value}},
                                        {RankDataController::_instance.Get(), [](int, const RealtimeValues&) {
                                             Preferences::SetText(rankedIdentity, PavoSDK::GetUnicode());
                                         }});
}

static void SendLevel(int level)
{
    const bool isHigher = level > RankPlayer::LocalStoreLevel();
    RankPlayer::SetLocalStoreLevel(level);
    if (isHigher) SendRecord("Level", level);
}

static void AskName(Callback<void(std::string)> answer)
{
    RankDataController::SendRankRequest(
        Code::QUERY_USERNAME, {}, {RankDataController::_instance.Get(), [answer](int, const RealtimeValues& values) {
                                       RankPlayer::TakeUserName(values);
                                       if (answer) answer(RankPlayer::ShownName(RankPlayer::UserName));
                                   }});
}

static void SendName(const std::string& name, Callback<void(bool)> answer)
{
    const std::string sent = RankingService::ToValidName(name);
    RankDataController::SendRankRequest(
        Code::MODIFY_USERNAME, {{Key::USERNAME, sent}},
        {RankDataController::_instance.Get(), [answer, sent](int, const RealtimeValues& values) {
             RankPlayer::TakeUserName(values);
             if (answer) answer(RankPlayer::UserName == sent);
         }});
}

// --- the connection

RankDataController::RankDataController() : peer(*this) {}

RankDataController::~RankDataController() = default;

void RankDataController::OnWake()
{
    _instance = this;
    PlatformServices::SendRankRecord = &SendRecord;
    PlatformServices::SendRankLevel = &SendLevel;
    PlatformServices::AskRankUserName = &AskName;
    PlatformServices::ClaimRankUserName = &SendName;
}

// Sends all scores if the device's identity is new, because the service doesn't know them yet. After that, most
// scores are only sent when they rise.
void RankDataController::OnStart()
{
    if (Preferences::Text(rankedIdentity) == PavoSDK::GetUnicode()) return;
    if (const int stage = RankPlayer::LocalStoreStage(); stage > 0) SendRecord("LevelPass", stage);
    if (const int level = RankPlayer::LocalStoreLevel(); level > 1) SendRecord("Level", level);
    if (const int power = RankPlayer::LocalStorePower(); power > 0) SendRecord("Power", power);
}

void RankDataController::SendRankRequest(int operation, RealtimeValues values, Response response)
{
    RankDataController* client = _instance.Get();
    if (!client) return;
    values[Key::GAME_ID] = RankingService::GameId();
    values[Key::UNICODE] = PavoSDK::GetUnicode();
    const Request request{{static_cast<std::uint8_t>(operation), std::move(values)}, std::move(response)};
    std::erase_if(client->waiting, [&](const Request& old) { return request.Replaces(old); });
    client->waiting.push_back(request);
    if (!client->isBusy) client->Connect();
}

// A query replaces any older query. A new name replaces an older name, and a new score an older score of its board.
bool RankDataController::Request::Replaces(const Request& old) const
{
    constexpr int changes = Code::SET_RANK_DATA | Code::MODIFY_USERNAME;
    const int change = message.operation & changes;
    return change == (old.message.operation & changes) &&
           (!(change & Code::SET_RANK_DATA) || CommonExtension::GetStringData(message.values, Key::RECORD_ID) ==
                                                   CommonExtension::GetStringData(old.message.values, Key::RECORD_ID));
}

void RankDataController::Connect()
{
    isBusy = true;
    peer.Connect(Address(), RankProtocol::application);
}

std::string RankDataController::Address()
{
    const std::string port = ":" + std::to_string(RankProtocol::port);
    if (isLocalhost) return "localhost" + port;
    if (!serverAddress.empty()) return serverAddress + port;
    if (!ownService) {
        ownService = std::make_unique<RankingService>("ranking.db");
        ownService->Open(0, true);
    }
    return "127.0.0.1:" + std::to_string(ownService->Port());
}

void RankDataController::OnUpdate()
{
    if (!isBusy) return;
    if (ownService) ownService->Serve();
    peer.Serve();
    if (!sent) return;
    if (sinceSent.Milliseconds() > patience) return peer.Disconnect();
    if (sinceSent.Milliseconds() < untilRetry * tries) return;
    ++tries; // harmless if the request has already arrived: the service accepts repetitions
    peer.Send(sent->message);
}

void RankDataController::OnStatusChanged(int status)
{
    if (status == RealtimePeer::Connected) {
        wasConnected = true;
        sent = std::move(waiting.front());
        waiting.pop_front();
        sinceSent.Restart();
        tries = 1;
        peer.Send(sent->message);
    } else if (status == RealtimePeer::Disconnected) {
        // If the service can't be reached, drops all waiting requests. Otherwise the game would try forever.
        if (!std::exchange(wasConnected, false)) waiting.clear();
        sent.reset();
        isBusy = false;
        if (!waiting.empty()) Connect();
    }
}

void RankDataController::OnResponse(const RealtimeMessage& response)
{
    const std::optional<Request> answered = std::exchange(sent, std::nullopt);
    peer.Disconnect();
    if (answered && answered->response) answered->response(answered->message.operation, response.values);
}
