#include "services/ranking_service.h"

#include "common/player_name.h"
#include "data/instance_scheme.h"
#include "engine/game_time.h"
#include "engine/json.h"
#include "engine/resources.h"
#include "engine/utf8.h"
#include "services/pavo_sdk.h"
#include "stages/context.h"

#include <algorithm>
#include <charconv>
#include <csignal>
#include <cstdio>
#include <iterator>
#include <limits>
#include <random>
#include <tuple>

DEFINE_CLASS(RankingLegends)

namespace {
using Code = RankDataOperationCode;
using Key = RankDataParamCode;

constexpr const char* names = "Names"; // the record store's file for the players' names; each board has a file, too
constexpr std::size_t longestIdentity = 64;
// One address may add up to `mostNewcomers` players in a short time, and then `newcomersAMinute` more per minute. The
// limits are high because a school or a whole town may share an address.
constexpr int mostNewcomers = 1000, newcomersAMinute = 100;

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

// Returns the highest score that a player can reach. The power of a deck has no limit.
int HighestScore(OmbrecastRankType board)
{
    static const std::string table = Resources::FileName("Database/Xml Data/AccountLevelTable");
    static const int levels = static_cast<int>(SchemeList("", Resources::ReadFile(table).value_or("<Root/>")).size());
    constexpr int nights = ContextStageControl::stagesOfQuality * static_cast<int>(EnumList<StageQuality>().size());
    const int most = board == OmbrecastRankType::LevelPass ? nights : board == OmbrecastRankType::Level ? levels : 0;
    return most > 0 ? most : std::numeric_limits<int>::max();
}

// Returns whether a text is neither empty nor too long, and has no control characters.
bool isPlain(std::string_view text, std::size_t longest)
{
    return !text.empty() && CharacterCount(text) <= longest &&
           std::ranges::none_of(text, [](unsigned char letter) { return letter < ' ' || letter == 0x7f; });
}
}

std::string RankingService::ToValidName(const std::string& wish)
{
    std::string name = ToPlayerName(wish);
    name.erase(0, name.find_first_not_of("# "));
    return std::string(TrimWhiteSpace(FirstCharacters(name, longestName)));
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
    for (const std::string& player : records.Tags(names)) Read(names, player);
    for (const auto& [name, board] : EnumList<Board>())
        for (const std::string& player : records.Tags(FileOf(board))) {
            NameOf(player); // gives the player a name if it is missing, for BoardText()
            Read(FileOf(board), player);
        }
    changes.clear();
}

void RankingService::AddLegends()
{
    const auto* asset = dynamic_cast<const RankingLegends*>(Resources::LoadAsset("Settings/RankingLegends"));
    if (!asset) return;
    for (const RankingLegends::Legend& legend : asset->legends) {
        const std::string player = "\n" + legend.name; // can't be a device's identity: isPlain() refuses it
        Remember(player, "#" + legend.name);
        Put(Board::Power, player, Place{legend.Power, 0, player});
        Put(Board::LevelPass, player, Place{legend.LevelPass, 0, player});
        Put(Board::Level, player, Place{legend.Level, 0, player});
    }
}

void RankingService::Serve(int milliseconds)
{
    std::vector<RealtimeServer::Request> requests = server.Receive(milliseconds);
    if (requests.empty()) return;
    const bool isWritable = Write(); // also writes changes that couldn't be written earlier
    std::vector<std::pair<RealtimeServer::Request, RealtimeMessage>> answers;
    for (RealtimeServer::Request& request : requests) {
        const std::size_t change = changes.size(), players = nameOfPlayer.size();
        auto answer = Answer(request.message);
        if (answer && (isWritable || changes.size() == change) &&
            (nameOfPlayer.size() == players || AdmitNewPlayer(request.address))) {
            answers.emplace_back(std::move(request), std::move(*answer));
        } else {
            Undo(change);
            server.Refuse(request);
        }
    }
    const bool isWritten = changes.empty() || Write();
    if (!isWritten) Undo(0);
    changes.clear();
    for (const auto& [request, answer] : answers) isWritten ? server.Answer(request, answer) : server.Refuse(request);
    server.Flush();
}

bool RankingService::AdmitNewPlayer(std::uint32_t address)
{
    if (sinceForgiving.Milliseconds() >= 60'000) {
        sinceForgiving.Restart();
        for (auto& [from, count] : newcomers) count -= newcomersAMinute;
        std::erase_if(newcomers, [](const auto& entry) { return entry.second <= 0; });
    }
    int& count = newcomers[address];
    if (count >= mostNewcomers) return false;
    ++count;
    return true;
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
        if (score < 0 || score > HighestScore(*board)) return std::nullopt;
        SetScore(*board, player, score);
    }
    if (operation & (Code::QUERY_USERNAME | Code::MODIFY_USERNAME)) answer.values[Key::USERNAME] = NameOf(player);
    if (operation & Code::QUERY_RANK_DATA)
        answer.values[Key::RECORD_VALUE] =
            BoardText(*board, std::clamp(NumberOf(request, Key::QUERY_COUNT, mostPlaces), 0, mostPlaces),
                      NumberOf(request, Key::ORDER_BY, 0) != 0, NumberOf(request, Key::QUERY_IS_DAILY, 0) != 0);
    return answer;
}

// --- records. Change() and Undo() first store a record. Then Read() updates the board or the name in memory.

bool RankingService::Write()
{
    return !records.isInaccessible() && records.Write(true);
}

void RankingService::Change(const std::string& file, const std::string& player, std::string record)
{
    const std::string* before = records.Load(file, player);
    changes.push_back({file, player, before ? std::optional(*before) : std::nullopt});
    records.Save(file, player, std::move(record));
    Read(file, player);
}

void RankingService::Undo(std::size_t first)
{
    for (; changes.size() > first; changes.pop_back()) {
        const auto& [file, player, before] = changes.back();
        before ? records.Save(file, player, *before) : records.Delete(file, player);
        Read(file, player);
    }
}

void RankingService::Read(const std::string& file, const std::string& player)
{
    const std::string* record = records.Load(file, player);
    if (file == names) return Remember(player, record ? *record : "");
    Place place{0, 0, player};
    const Board board = *EnumFromName<Board>(file);
    const bool isThere = record && std::sscanf(record->c_str(), "%d %ld", &place.score, &place.time) == 2 &&
                         place.score <= HighestScore(board);
    Put(board, player, isThere ? std::optional(place) : std::nullopt);
}

// --- scores

void RankingService::Put(Board board, const std::string& player, std::optional<Place> place)
{
    Ranking& ranking = rankings[static_cast<std::size_t>(board)];
    if (const auto old = ranking.ofPlayer.find(player); old != ranking.ofPlayer.end()) {
        ranking.ofDay.erase(*old->second);
        ranking.places.erase(old->second);
        ranking.ofPlayer.erase(old);
    }
    if (!place) return;
    if (DayOf(place->time) == ranking.day) ranking.ofDay.insert(*place);
    ranking.ofPlayer[player] = ranking.places.insert(std::move(*place)).first;
}

// Replaces the player's score even if the new one is lower: a changed line-up can have less power. Ignores an equal
// score, because games repeat their scores, and of equal ones the oldest is first.
void RankingService::SetScore(Board board, const std::string& player, int score)
{
    const Ranking& ranking = rankings[static_cast<std::size_t>(board)];
    const auto old = ranking.ofPlayer.find(player);
    if (old != ranking.ofPlayer.end() && old->second->score == score) return;
    NameOf(player); // gives a new player a name, which BoardText() needs
    Change(FileOf(board), player, std::to_string(score) + " " + std::to_string(WallClock::UtcTicks()));
}

std::string RankingService::BoardText(Board board, int count, bool isLowestFirst, bool isDaily)
{
    Ranking& ranking = rankings[static_cast<std::size_t>(board)];
    if (const std::int64_t today = DayOf(WallClock::UtcTicks()); isDaily && ranking.day != today) {
        ranking.day = today;
        ranking.ofDay.clear();
        std::ranges::copy_if(ranking.places, std::inserter(ranking.ofDay, ranking.ofDay.end()),
                             [today](const Place& place) { return DayOf(place.time) == today; });
    }
    std::vector<std::pair<std::string, int>> listed;
    const auto list = [&](auto place, auto end) {
        for (; place != end && static_cast<int>(listed.size()) < count; ++place)
            listed.emplace_back(nameOfPlayer.at(place->player), place->score);
    };
    const std::set<Place>& places = isDaily ? ranking.ofDay : ranking.places;
    isLowestFirst ? list(places.rbegin(), places.rend()) : list(places.begin(), places.end());
    return WriteJsonObject(listed);
}

// --- names

void RankingService::Remember(const std::string& player, const std::string& name)
{
    if (const auto old = nameOfPlayer.find(player); old != nameOfPlayer.end()) {
        playerOfName.erase(old->second);
        nameOfPlayer.erase(old);
    }
    if (name.empty()) return;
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
    Change(names, player, name);
    return nameOfPlayer.at(player);
}

void RankingService::Rename(const std::string& player, const std::string& name)
{
    if (name.empty() || ToValidName(name) != name) return;
    if (!playerOfName.contains(name)) Change(names, player, name);
}

// --- the shared service, which runs as a separate program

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
