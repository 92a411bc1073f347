/*
 * Answers ranking requests from maps in memory that mirror the record store. The constructor fills
 * the maps with the legends and the stored records; afterwards Serve() passes each message to
 * Answer(), which checks it, applies its changes and then builds the reply. Changes go through
 * Change(), which saves a record and reads it back into the maps. The two name maps are inverses
 * of each other, so both are updated together in Remember().
 */
#include "services/ranking_service.h"

#include "common/player_name.h"
#include "core/type_parsing.h"
#include "data/instance_scheme.h"
#include "engine/game_time.h"
#include "engine/json.h"
#include "engine/resources.h"
#include "engine/utf8.h"
#include "services/pavo_sdk.h"
#include "stages/context.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <limits>
#include <random>
#include <ranges>
#include <tuple>

DEFINE_CLASS(RankingLegends)

namespace {
using Code = RankDataOperationCode;
using Key = RankDataParamCode;

constexpr const char* names = "Names"; // the record store's file for the players' names; each board has a file, too
constexpr std::size_t longestIdentity = 64;

std::string FileOf(OmbrecastRankType board)
{
    return std::string(EnumName(board));
}

std::int64_t DayOf(std::int64_t ticks)
{
    // The division drops the time of day, so two times belong to the same day if their results are
    // equal.
    return ticks / (24 * 3600 * WallClock::ticksPerSecond);
}

int NumberOf(const RealtimeMessage& request, std::uint8_t key, int otherwise)
{
    const auto found = request.values.find(key);
    const auto* number = found == request.values.end() ? nullptr : std::get_if<std::int32_t>(&found->second);
    // A value of the wrong type counts as missing: the text "5" isn't converted but gives the
    // default.
    return number ? *number : otherwise;
}

std::string TextOf(const RealtimeMessage& request, std::uint8_t key)
{
    const auto found = request.values.find(key);
    const auto* text = found == request.values.end() ? nullptr : std::get_if<std::string>(&found->second);
    // An identity sent as a number becomes an empty text, which isPlain() refuses.
    return text ? *text : std::string();
}

// Returns the highest score that a player can reach. The power of a deck has no limit.
int HighestScore(OmbrecastRankType board)
{
    static const std::string table = Resources::FileName("Database/Xml Data/AccountLevelTable");
    // Read once per process, at the first call, so a changed table takes effect after a restart.
    static const int levels = static_cast<int>(SchemeList("", Resources::ReadFile(table).value_or("<Root/>")).size());
    constexpr int nights = ContextStageControl::stagesOfQuality * static_cast<int>(EnumList<StageQuality>().size());
    // 0 stands for no limit. It applies to Power, and also to Level if the table yields no
    // entries.
    const int most = board == OmbrecastRankType::LevelPass ? nights : board == OmbrecastRankType::Level ? levels : 0;
    return most > 0 ? most : std::numeric_limits<int>::max();
}

// Returns whether a text is neither empty nor too long, and has no control characters.
bool isPlain(std::string_view text, std::size_t longest)
{
    // The letters must be unsigned: the bytes of "é" are above 0x7f and would be negative as
    // signed characters, so they would count as control characters.
    return !text.empty() && CharacterCount(text) <= longest &&
           std::ranges::none_of(text, [](unsigned char letter) { return letter < ' ' || letter == 0x7f; });
}
}

std::string RankingService::ToValidName(const std::string& wish)
{
    std::string name = ToPlayerName(wish);
    // "## Ann" becomes "Ann". If the name has nothing but these characters, the search returns
    // npos and the whole name is erased.
    name.erase(0, name.find_first_not_of("# "));
    // Trims after the cut, because the cut can leave a space at the end. A second pass would then
    // change the name, and Rename() would refuse it.
    return std::string(TrimWhiteSpace(FirstCharacters(name, longestName)));
}

int RankingService::GameId()
{
    int number = 0;
    ReadValue(PavoSDK::GetGameId(), number);
    return number;
}

RankingService::RankingService(const std::string& file) : records(file)
{
    AddLegends();
    // All names must be read before the boards. Otherwise NameOf() would take a stored name for
    // missing and replace it with a new number.
    for (const std::string& player : records.Tags(names)) Read(names, player);
    for (const auto& [name, board] : EnumList<Board>())
        for (const std::string& player : records.Tags(FileOf(board))) {
            NameOf(player); // gives the player a name if it is missing, for BoardText()
            Read(FileOf(board), player);
        }
}

void RankingService::AddLegends()
{
    const auto* asset = dynamic_cast<const RankingLegends*>(Resources::LoadAsset("Settings/RankingLegends"));
    // Without the asset the boards simply start without legends.
    if (!asset) return;
    for (const RankingLegends::Legend& legend : asset->legends) {
        const std::string player = "\n" + legend.name; // can't be a device's identity: isPlain() refuses it
        Remember(player, "#" + legend.name);
        // Written to the maps directly, not through Change(), so legends aren't stored and follow
        // the asset at each start. The time 0 puts a legend before a player with an equal score
        // and keeps it off the daily boards.
        scores[Board::Power][player] = {legend.Power, 0};
        scores[Board::LevelPass][player] = {legend.LevelPass, 0};
        scores[Board::Level][player] = {legend.Level, 0};
    }
}

void RankingService::Serve(int milliseconds)
{
    for (const RealtimeServer::Request& request : server.Receive(milliseconds)) {
        const auto answer = Answer(request.message);
        answer ? server.Answer(request, *answer) : server.Refuse(request);
    }
    // Written before the answers leave, so a process that ends in between hasn't confirmed a
    // change that it didn't get to store.
    records.Write(true);
    server.Flush();
}

std::optional<RealtimeMessage> RankingService::Answer(const RealtimeMessage& request)
{
    const std::string player = TextOf(request, Key::UNICODE);
    // A missing game number becomes -1 and doesn't match. All checks come before the first change,
    // so a refused request has no partial effect.
    if (NumberOf(request, Key::GAME_ID, -1) != GameId() || !isPlain(player, longestIdentity)) return std::nullopt;
    const int operation = request.operation;
    const std::string boardName = TextOf(request, Key::RECORD_ID);
    const std::optional<Board> board = EnumFromName<Board>(boardName);
    // Requests that concern just the name need no board and pass without one.
    if (operation & (Code::SET_RANK_DATA | Code::QUERY_RANK_DATA) && !board) return std::nullopt;
    // A missing score becomes -1 and is refused below, while 0 is accepted.
    const int score = NumberOf(request, Key::RECORD_VALUE, -1);
    if (operation & Code::SET_RANK_DATA && (score < 0 || score > HighestScore(*board))) return std::nullopt;

    RealtimeMessage answer{request.operation, {}};
    // Changes come before queries, so a combined request such as 16 | 8 = 24 receives the board
    // with its new score already in place.
    if (operation & Code::MODIFY_USERNAME) Rename(player, TextOf(request, Key::USERNAME));
    if (operation & Code::SET_RANK_DATA) SetScore(*board, player, score);
    if (operation & (Code::QUERY_USERNAME | Code::MODIFY_USERNAME)) answer.values[Key::USERNAME] = NameOf(player);
    // The count is forced into the range from 0 to 100: 500 gives 100, -5 gives 0, and a missing
    // count gives 100.
    if (operation & Code::QUERY_RANK_DATA)
        answer.values[Key::RECORD_VALUE] =
            BoardText(*board, std::clamp(NumberOf(request, Key::QUERY_COUNT, mostPlaces), 0, mostPlaces),
                      NumberOf(request, Key::ORDER_BY, 0) != 0, NumberOf(request, Key::QUERY_IS_DAILY, 0) != 0);
    return answer;
}

// --- records

void RankingService::Change(const std::string& file, const std::string& player, std::string record)
{
    // Must come before Read(), which dereferences the loaded record without a test. The file
    // itself is written later, in Serve().
    records.Save(file, player, std::move(record));
    Read(file, player);
}

// Updates the score or the name in memory.
void RankingService::Read(const std::string& file, const std::string& player)
{
    const std::string& record = *records.Load(file, player);
    if (file == names) return Remember(player, record);
    Score score{0, 0};
    const Board board = *EnumFromName<Board>(file);
    // Needs both numbers. A record without its time, or with a score above the current limit, is
    // skipped, and the player's entry in memory stays as it was.
    if (std::sscanf(record.c_str(), "%d %ld", &score.value, &score.time) == 2 && score.value <= HighestScore(board))
        scores[board][player] = score;
}

// --- scores

// Replaces the player's score even if the new one is lower: a changed line-up can have less power. Ignores an equal
// score, because games repeat their scores, and of equal ones the oldest is first.
void RankingService::SetScore(Board board, const std::string& player, int score)
{
    const auto old = scores[board].find(player);
    if (old != scores[board].end() && old->second.value == score) return;
    NameOf(player); // gives a new player a name, which BoardText() needs
    // A score of 1200 is stored as "1200", a space and the time, which is the form that Read()
    // scans.
    Change(FileOf(board), player, std::to_string(score) + " " + std::to_string(WallClock::UtcTicks()));
}

std::string RankingService::BoardText(Board board, int count, bool isLowestFirst, bool isDaily)
{
    const std::int64_t today = DayOf(WallClock::UtcTicks());
    std::vector<std::tuple<int, std::int64_t, std::string>> places; // these values sort the highest score first
    for (const auto& [player, score] : scores[board])
        if (!isDaily || DayOf(score.time) == today) places.emplace_back(-score.value, score.time, player);
    // Scores of 50 at time 7, 80 at time 9 and 80 at time 3 sort as (-80, 3), (-80, 9), (-50, 7):
    // the highest first, and of equal ones the oldest.
    std::ranges::sort(places);
    if (isLowestFirst) std::ranges::reverse(places);
    std::vector<std::pair<std::string, int>> listed;
    for (const auto& [value, time, player] : places | std::views::take(count))
        listed.emplace_back(nameOfPlayer.at(player), -value);
    // The names become the keys of the object, which is why two players mustn't share one.
    return WriteJsonObject(listed);
}

// --- names

void RankingService::Remember(const std::string& player, const std::string& name)
{
    // Releases the old name, so another player can take it.
    if (const auto old = nameOfPlayer.find(player); old != nameOfPlayer.end()) playerOfName.erase(old->second);
    nameOfPlayer[player] = name;
    playerOfName[name] = player;
}

const std::string& RankingService::NameOf(const std::string& player)
{
    if (const auto found = nameOfPlayer.find(player); found != nameOfPlayer.end()) return found->second;
    static std::minstd_rand random{std::random_device()()};
    // The range grows with the number of names: none gives #1000 to #9999, 200 give #1000 to
    // #11999. There are thus always far more numbers than names, and the loop soon finds a free
    // one.
    const unsigned most = 9000 + 10 * static_cast<unsigned>(nameOfPlayer.size());
    std::string name;
    do {
        name = "#" + std::to_string(1000 + random() % most);
    } while (playerOfName.contains(name));
    // Stored at once like a chosen name, so the player keeps the number after a restart. Change()
    // also enters it in nameOfPlayer, which the next line relies on.
    Change(names, player, name);
    return nameOfPlayer.at(player);
}

void RankingService::Rename(const std::string& player, const std::string& name)
{
    // Refuses silently. The game notices because Answer() returns the name that is still valid.
    if (name.empty() || ToValidName(name) != name) return;
    if (!playerOfName.contains(name)) Change(names, player, name);
}

// --- the shared service, which runs as a separate program

static volatile std::sig_atomic_t isEnding = 0;

int RankingService::Run()
{
    RankingService service("ranking-service.db");
    if (service.records.isInaccessible()) return 1; // the log says why
    if (!service.Open(RankProtocol::port, false)) {
        std::fprintf(stderr, "Port %d is taken.\n", RankProtocol::port);
        return 1;
    }
    // The handler just sets a flag, one of the few things that a signal handler may do. The loop
    // sees it after at most about half a second of waiting, and leaving Run() then destroys the
    // service, which writes the backup.
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isEnding = 1; });
    std::printf("The ranking service listens at port %d.\n", service.Port());
    // Output to a pipe is buffered, so a program that waits for this line would otherwise not see
    // it yet.
    std::fflush(stdout);
    while (!isEnding) service.Serve(500);
    return 0;
}
