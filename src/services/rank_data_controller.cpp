#include "services/rank_data_controller.h"

#include "account/account.h"
#include "common/platform_services.h"
#include "services/pavo_sdk.h"
#include "services/ranking_service.h"
#include "stages/deck.h"

#include <algorithm>
#include <cmath>
#include <utility>

DEFINE_CLASS(RankDataController)

using Code = RankDataOperationCode;
using Key = RankDataParamCode;

// Milliseconds until the game stops waiting for an answer, and until it repeats a request, because a datagram may get
// lost.
static constexpr int patience = 5000, untilRetry = 1000;
// Milliseconds after a failure until the game checks all boards again.
static constexpr int untilNextCheck = 60'000;

// --- functions of PlatformServices

static void SendRecord(std::string record, int value)
{
    if (record == "Power") RankPlayer::SetLocalStorePower(value);
    RankDataController::SendRankRequest(Code::SET_RANK_DATA, {{Key::RECORD_ID, record}, {Key::RECORD_VALUE, value}});
}

static void SendLevel(int level)
{
    const bool isHigher = level > RankPlayer::LocalStoreLevel();
    RankPlayer::SetLocalStoreLevel(level);
    if (isHigher) SendRecord("Level", level);
}

static void AskName(Callback<void(std::string)> answer)
{
    RankDataController::SendRankRequest(Code::QUERY_USERNAME, {},
                                        {RankDataController::_instance.Get(), [answer](int, const RealtimeValues&) {
                                             if (answer) answer(RankPlayer::ShownName(RankPlayer::UserName));
                                         }});
}

void RankDataController::ClaimName(const std::string& name, Callback<void(bool)> answer)
{
    RankPlayer::ClaimedName = RankingService::ToValidName(name);
    if (_instance) _instance->onNameAnswered = std::move(answer);
    SendRankRequest(Code::MODIFY_USERNAME, {{Key::USERNAME, RankPlayer::ClaimedName}});
}

RankDataController::RankDataController() : peer(*this) {}

RankDataController::~RankDataController() = default;

void RankDataController::OnWake()
{
    _instance = this;
    PlatformServices::SendRankRecord = &SendRecord;
    PlatformServices::SendRankLevel = &SendLevel;
    PlatformServices::AskRankUserName = &AskName;
    PlatformServices::ClaimRankUserName = &ClaimName;
    PlatformServices::SendMissingRankScores = &SendMissingScores;
}

// --- the boards

void RankDataController::SendMissingScores()
{
    // The stored power may be that of another player on this device.
    const Deck* deck = Account::i ? Account::i->currentScenarioDeck() : nullptr;
    if (deck) RankPlayer::SetLocalStorePower(static_cast<int>(std::lround(DeckExtension::ToBattleScore(*deck))));
    // Nobody else sees the boards of the game's own service, and each is checked when the player opens it.
    if (_instance && (_instance->isLocalhost || !_instance->serverAddress.empty())) _instance->CheckAllBoards();
}

void RankDataController::AskForBoard(OmbrecastRankType type, BoardResponse response)
{
    RequestBoard(type, Code::QUERY_USERNAME + Code::QUERY_RANK_DATA, std::move(response));
}

// Asks for a board, and sends the stored score if the board lacks it. That happens if there was no connection or the
// game closed too early, and if the service is new or has lost its file.
void RankDataController::RequestBoard(OmbrecastRankType type, int operation, BoardResponse response)
{
    RealtimeValues values{{Key::RECORD_ID, std::string(EnumName(type))},
                          {Key::QUERY_IS_DAILY, 0},
                          {Key::QUERY_COUNT, RankPlayer::MAX_ITEM_COUNT},
                          {Key::ORDER_BY, 0}};
    if (operation & Code::SET_RANK_DATA) values[Key::RECORD_VALUE] = RankPlayer::StoredScore(type);
    if (operation & Code::MODIFY_USERNAME) values[Key::USERNAME] = RankPlayer::ClaimedName;
    SendRankRequest(operation, std::move(values),
                    {_instance.Get(), [type, response](int operation, const RealtimeValues& answer) {
                         const std::optional<RankPlayer::Board> board = RankPlayer::ReadBoard(answer);
                         if (board && response) response(*board);
                         if (board && RankPlayer::isBehind(type, *board) && !(operation & Code::SET_RANK_DATA))
                             RequestBoard(type, operation | Code::SET_RANK_DATA, response);
                         else
                             std::erase(_instance->unchecked, type);
                     }});
}

void RankDataController::CheckAllBoards()
{
    for (const auto& [name, type] : EnumList<OmbrecastRankType>())
        if (std::ranges::count(unchecked, type) == 0) unchecked.push_back(type);
}

// Asks for the board that has waited longest. Otherwise a board whose score the service refuses would delay the others
// forever. Also sends the player's name again, which may have got lost, too.
void RankDataController::CheckNextBoard()
{
    if (unchecked.empty() || (sinceFailure && sinceFailure->Milliseconds() < untilNextCheck)) return;
    std::ranges::rotate(unchecked, unchecked.begin() + 1);
    const int name = RankPlayer::ClaimedName.empty() ? Code::QUERY_USERNAME : Code::MODIFY_USERNAME;
    RequestBoard(unchecked.back(), name | Code::QUERY_RANK_DATA, {});
}

// --- the connection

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
    if (!isBusy) return CheckNextBoard();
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
        const bool wasReached = std::exchange(wasConnected, false);
        if (!wasReached || sent) {
            CheckAllBoards();
            sinceFailure.emplace();
        }
        // If the service can't be reached, drops all waiting requests. Otherwise the game would try forever.
        if (!wasReached) waiting.clear();
        sent.reset();
        isBusy = false;
        if (!waiting.empty()) Connect();
    }
}

void RankDataController::OnResponse(const RealtimeMessage& response)
{
    const std::optional<Request> answered = std::exchange(sent, std::nullopt);
    peer.Disconnect();
    if (!answered) return;
    RankPlayer::TakeUserName(response.values);
    const auto& [operation, values] = answered->message;
    // The player may have chosen another name since this request.
    const bool isClaim = operation & Code::MODIFY_USERNAME &&
                         CommonExtension::GetStringData(values, Key::USERNAME) == RankPlayer::ClaimedName;
    if (isClaim && onNameAnswered) std::exchange(onNameAnswered, {})(RankPlayer::UserName == RankPlayer::ClaimedName);
    if (answered->response) answered->response(operation, response.values);
}
