#include "services/ranking_service.h"

#include "core/strings.h"
#include "platform/game_time.h"
#include "platform/json.h"
#include "platform/resources.h"
#include "platform/utf8.h"
#include "services/pavo_sdk.h"

#include <algorithm>
#include <charconv>
#include <csignal>
#include <cstdio>
#include <random>
#include <tuple>

DEFINE_CLASS(RankingLegends)

namespace {
using Code = RankDataOperationCode;
using Key = RankDataParamCode;

constexpr const char* names = "Names"; // their file among the records
constexpr std::size_t longestIdentity = 64;

std::string FileOf(OmbrecastRankType board)
{
    return std::string(EnumName(board));
}

std::int64_t DayOf(std::int64_t ticks)
{
    return ticks / (24 * 3600 * WallClock::ticksPerSecond);
}

int NumberOf(const RealtimeMessage& request, std::uint8_t key, int otherwise)
{
    const auto found = request.values.find(key);
    const auto* number = found == request.values.end() ? nullptr : std::get_if<std::int32_t>(&found->second);
    return number ? *number : otherwise;
}

std::string TextOf(const RealtimeMessage& request, std::uint8_t key)
{
    const auto found = request.values.find(key);
    const auto* text = found == request.values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return text ? *text : std::string();
}

// Something, and no more than a line of it.
bool isPlain(std::string_view text, std::size_t longest)
{
    return !text.empty() && CharacterCount(text) <= longest &&
           std::ranges::none_of(text, [](unsigned char letter) { return letter < ' ' || letter == 0x7f; });
}
}

std::string CommonExtension::GetStringData(const RealtimeValues& values, std::uint8_t code)
{
    const auto found = values.find(code);
    if (found == values.end()) return {};
    const auto* text = std::get_if<std::string>(&found->second);
    return text ? *text : std::to_string(std::get<std::int32_t>(found->second));
}

bool RankingService::Place::operator<(const Place& other) const
{
    return std::tie(other.score, time, player) < std::tie(score, other.time, other.player);
}

int RankingService::GameId()
{
    const std::string text = PavoSDK::GetGameId();
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

RankingService::RankingService(const std::string& file) : records(file)
{
    AddLegends();
    for (const std::string& player : records.Tags(names)) Remember(player, *records.Load(names, player));
    for (const auto& [name, board] : EnumList<Board>())
        for (const std::string& player : records.Tags(FileOf(board))) {
            Place place{0, 0, player};
            const std::string& record = *records.Load(FileOf(board), player);
            if (std::sscanf(record.c_str(), "%d %ld", &place.score, &place.time) != 2) continue;
            NameOf(player);
            Put(board, std::move(place));
        }
}

void RankingService::AddLegends()
{
    const auto* asset = dynamic_cast<const RankingLegends*>(Resources::FindAsset("Settings/RankingLegends"));
    if (!asset) return;
    for (const RankingLegends::Legend& legend : asset->legends) {
        const std::string player = "\n" + legend.name; // no device can call itself so
        Remember(player, "#" + legend.name);
        Put(Board::Power, {legend.Power, 0, player});
        Put(Board::LevelPass, {legend.LevelPass, 0, player});
        Put(Board::Level, {legend.Level, 0, player});
    }
}

void RankingService::Serve(int milliseconds)
{
    std::vector<std::pair<RealtimeServer::Request, RealtimeMessage>> answers;
    for (RealtimeServer::Request& request : server.Receive(milliseconds))
        if (auto answer = Answer(request.message))
            answers.emplace_back(std::move(request), std::move(*answer));
        else
            server.Refuse(request);
    if (answers.empty()) return;
    records.Write(true);
    for (const auto& [request, answer] : answers) server.Answer(request, answer);
    server.Flush();
}

std::optional<RealtimeMessage> RankingService::Answer(const RealtimeMessage& request)
{
    const std::string player = TextOf(request, Key::UNICODE);
    if (NumberOf(request, Key::GAME_ID, -1) != GameId() || !isPlain(player, longestIdentity)) return std::nullopt;
    const int operation = request.operation;
    const std::string boardName = TextOf(request, Key::RECORD_ID);
    const std::optional<Board> board = EnumFromName<Board>(boardName);
    if (operation & (Code::SET_RANK_DATA | Code::QUERY_RANK_DATA) && !board) return std::nullopt;

    RealtimeMessage answer{request.operation, {}};
    if (operation & Code::MODIFY_USERNAME) Rename(player, TextOf(request, Key::USERNAME));
    if (operation & Code::SET_RANK_DATA) {
        const int score = NumberOf(request, Key::RECORD_VALUE, -1);
        if (score < 0) return std::nullopt;
        SetScore(*board, player, score);
    }
    if (operation & (Code::QUERY_USERNAME | Code::MODIFY_USERNAME)) answer.values[Key::USERNAME] = NameOf(player);
    if (operation & Code::QUERY_RANK_DATA)
        answer.values[Key::RECORD_VALUE] =
            BoardText(*board, std::clamp(NumberOf(request, Key::QUERY_COUNT, mostPlaces), 0, mostPlaces),
                      NumberOf(request, Key::ORDER_BY, 0) != 0, NumberOf(request, Key::QUERY_IS_DAILY, 0) != 0);
    return answer;
}

// --- scores

void RankingService::Put(Board board, Place place)
{
    Ranking& ranking = rankings[static_cast<std::size_t>(board)];
    if (const auto old = ranking.ofPlayer.find(place.player); old != ranking.ofPlayer.end())
        ranking.places.erase(old->second);
    const std::string player = place.player;
    ranking.ofPlayer[player] = ranking.places.insert(std::move(place)).first;
}

// The last one counts, not the best: a player finds himself by what he has sent last.
void RankingService::SetScore(Board board, const std::string& player, int score)
{
    const std::int64_t now = WallClock::UtcTicks();
    const Ranking& ranking = rankings[static_cast<std::size_t>(board)];
    const auto old = ranking.ofPlayer.find(player);
    if (old != ranking.ofPlayer.end() && old->second->score == score && DayOf(old->second->time) == DayOf(now)) return;
    NameOf(player); // who stands on a board has a name
    records.Save(FileOf(board), player, std::to_string(score) + " " + std::to_string(now));
    Put(board, {score, now, player});
}

std::string RankingService::BoardText(Board board, int count, bool isLowestFirst, bool isDaily) const
{
    std::vector<std::pair<std::string, int>> listed;
    const std::int64_t today = DayOf(WallClock::UtcTicks());
    const auto list = [&](auto place, auto end) {
        for (; place != end && static_cast<int>(listed.size()) < count; ++place)
            if (!isDaily || DayOf(place->time) == today)
                listed.emplace_back(nameOfPlayer.at(place->player), place->score);
    };
    const std::set<Place>& places = rankings[static_cast<std::size_t>(board)].places;
    isLowestFirst ? list(places.rbegin(), places.rend()) : list(places.begin(), places.end());
    return WriteJsonObject(listed);
}

// --- names

void RankingService::Remember(const std::string& player, const std::string& name)
{
    if (const auto old = nameOfPlayer.find(player); old != nameOfPlayer.end()) playerOfName.erase(old->second);
    nameOfPlayer[player] = name;
    playerOfName[name] = player;
}

const std::string& RankingService::NameOf(const std::string& player)
{
    if (const auto found = nameOfPlayer.find(player); found != nameOfPlayer.end()) return found->second;
    static std::minstd_rand random{std::random_device()()};
    const unsigned most = 9000 + 10 * static_cast<unsigned>(nameOfPlayer.size());
    std::string name;
    do {
        name = "#" + std::to_string(1000 + random() % most);
    } while (playerOfName.contains(name));
    records.Save(names, player, name);
    Remember(player, name);
    return nameOfPlayer.at(player);
}

void RankingService::Rename(const std::string& player, const std::string& name)
{
    if (!isPlain(name, longestName) || name.starts_with('#') || TrimWhiteSpace(name) != name) return;
    if (playerOfName.contains(name)) return;
    records.Save(names, player, name);
    Remember(player, name);
}

// --- alone

static volatile std::sig_atomic_t isEnding = 0;

int RankingService::Run()
{
    RankingService service("ranking-service.db");
    if (!service.Open(RankProtocol::port, false)) {
        std::fprintf(stderr, "Port %d is taken.\n", RankProtocol::port);
        return 1;
    }
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isEnding = 1; });
    std::printf("The ranking service listens at port %d.\n", service.Port());
    std::fflush(stdout);
    while (!isEnding) service.Serve(500);
    return 0;
}
