// Tests the ranking: its service, the game's client and the screen, connected over the loopback interface.
#include "services/ranking_service.h"

#include "common/platform_services.h"
#include "complaints.h"
#include "engine/application.h"
#include "engine/game_time.h"
#include "engine/json.h"
#include "engine/preferences.h"
#include "files.h"
#include "screens/lobby/rank_controller.h"
#include "services/desktop_kits.h"
#include "services/pavo_sdk.h"
#include "services/rank_data_controller.h"
#include "show.h"

#include <chrono>
#include <random>
#include <thread>

namespace {
using Code = RankDataOperationCode;
using Key = RankDataParamCode;

constexpr const char* ownFile = "ranking.db"; // database of the ranking service that runs inside the game

// Sets the legends: invented players whom the service adds to its boards.
void WriteLegends(const std::string& legends)
{
    WriteResource("Settings/AndroidBuild.xml", R"(<HalvardBuildSetting gameId="77"/>)");
    WriteResource("Settings/RankingLegends.xml", "<RankingLegends>" + legends + "</RankingLegends>");
}

// Repeats `turn` until the condition is met. Returns false if that takes longer than 20 seconds.
template <class Turn, class Condition>
bool TurnUntil(Turn turn, Condition condition)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        turn();
    }
    return true;
}

// Sends one request and keeps the answer.
struct Client : RealtimePeer::Listener {
    RealtimePeer peer{*this};
    RealtimeMessage request;
    std::optional<RealtimeMessage> answer;
    bool isAsking = false, isGone = false;
    std::chrono::steady_clock::time_point askedAt; // a Stopwatch would stand still in some tests

    // Sends the request again if no answer arrives, as the game does: a datagram can get lost.
    void Serve()
    {
        peer.Serve();
        if (isAsking && std::chrono::steady_clock::now() - askedAt > std::chrono::milliseconds(300)) Ask();
    }
    void Ask()
    {
        isAsking = true;
        askedAt = std::chrono::steady_clock::now();
        peer.Send(request);
    }
    void OnStatusChanged(int status) override
    {
        if (status == RealtimePeer::Connected) Ask();
        if (status == RealtimePeer::Disconnected) isGone = true;
        isAsking = isAsking && !isGone;
    }
    void OnResponse(const RealtimeMessage& response) override
    {
        answer = response;
        isAsking = false;
        peer.Disconnect();
    }
};

// Sends a request and returns the values of its answer, or none if the service refuses it.
RealtimeValues Ask(RankingService& service, const std::string& player, int operation, RealtimeValues values = {})
{
    Client client;
    values[Key::GAME_ID] = RankingService::GameId();
    values[Key::UNICODE] = player;
    client.request = {static_cast<std::uint8_t>(operation), std::move(values)};
    client.peer.Connect("127.0.0.1:" + std::to_string(service.Port()), RankProtocol::application);
    const auto turn = [&] {
        service.Serve();
        client.Serve();
    };
    EXPECT_TRUE(TurnUntil(turn, [&] { return client.isGone; })) << player;
    return client.answer ? client.answer->values : RealtimeValues{};
}

// Requests a new name. Returns the player's name afterwards, which is the old one if the service has refused.
std::string Rename(RankingService& service, const std::string& player, const std::string& name)
{
    return CommonExtension::GetStringData(Ask(service, player, Code::MODIFY_USERNAME, {{Key::USERNAME, name}}),
                                          Key::USERNAME);
}

void SetScore(RankingService& service, const std::string& player, const std::string& board, int score)
{
    Ask(service, player, Code::SET_RANK_DATA, {{Key::RECORD_ID, board}, {Key::RECORD_VALUE, score}});
}

// Returns the names and scores of a board, as JSON.
std::string BoardOf(RankingService& service, const std::string& board, RealtimeValues values = {})
{
    values[Key::RECORD_ID] = board;
    return CommonExtension::GetStringData(Ask(service, "anybody", Code::QUERY_RANK_DATA, values), Key::RECORD_VALUE);
}

// Fills the game's own service with these players. Each has the same score on all boards.
void AddPlayers(const std::vector<std::pair<std::string, int>>& players)
{
    DesktopKits::Provide();
    WriteLegends("");
    RankingService service(ownFile);
    ASSERT_TRUE(service.Open(0, true));
    for (const auto& [name, score] : players) {
        Rename(service, "device of " + name, name);
        for (const auto& board : EnumList<OmbrecastRankType>())
            SetScore(service, "device of " + name, std::string(board.name), score);
    }
}
}

TEST(RealtimeMessage, IsReadCompletelyOrNotAtAll)
{
    const RealtimeMessage message{10, {{0, -7}, {2, std::string("烬\0城", 7)}, {255, std::string()}}};
    const std::string bytes = message.ToBytes();
    const auto read = RealtimeMessage::FromBytes(bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->operation, 10);
    EXPECT_EQ(read->values, message.values);
    const std::size_t ends[] = {1, 7, 20, 26}; // lengths at which a message may end: after the operation or a value
    for (std::size_t length = 0; length <= bytes.size(); ++length)
        EXPECT_EQ(RealtimeMessage::FromBytes(bytes.substr(0, length)).has_value(),
                  std::ranges::count(ends, length) == 1)
            << length;
    EXPECT_FALSE(RealtimeMessage::FromBytes(std::string("\x02\x02t\x01\0\0\0\xff", 8))); // invalid UTF-8
    EXPECT_FALSE(
        RealtimeMessage::FromBytes("\x02\x02t\xff\xff\xff\xffx")); // the text claims to be longer than the message
}

TEST(RankingService, ListsPlayersByTheirLatestScoreAndGivesEachAUniqueName)
{
    WriteLegends(R"(<legends name="Hald" Power="850"/>)");
    WriteResource("Database/Xml Data/AccountLevelTable.xml", "<Root><Item/><Item/><Item/></Root>");
    {
        RankingService service("test.db");
        ASSERT_TRUE(service.Open(0, true));
        EXPECT_EQ(Rename(service, "a", "Ana"), "Ana");
        const std::string given = Rename(service, "b", "Ana"); // refused: player "a" has this name
        EXPECT_TRUE(given.starts_with('#')) << given;
        for (const char* refused : {"", " Bo", "#Hald", "Bo\n", "a name that goes on for ever", "An\u200ba", "\u3164",
                                    "Bo\u2028", "\u202eoB", "B\u0085o", "B\u00a0o"})
            EXPECT_EQ(Rename(service, "b", refused), given) << refused;
        EXPECT_EQ(Rename(service, "b", "Bo \"&\" 烬"), "Bo \"&\" 烬");
        EXPECT_EQ(RankingService::ToValidName("# #Bo #1 "), "Bo #1");
        EXPECT_EQ(RankingService::ToValidName("##"), "");
        SetScore(service, "a", "Power", 999);
        SetScore(service, "b", "Power", 800);
        SetScore(service, "a", "Power", 800); // listed below Bo, who had this score earlier
        SetScore(service, "a", "Level", 3);
        SetScore(service, "a", "Wealth", 3); // ignored: there is no such board
        SetScore(service, "a", "Power", -1);
        SetScore(service, "a", "Level", 4); // ignored: the table has only three levels
        SetScore(service, "a", "LevelPass", 600);
        SetScore(service, "b", "LevelPass", 601);
    }
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    EXPECT_EQ(BoardOf(service, "Power"), R"({"#Hald":850,"Bo \"&\" 烬":800,"Ana":800})");
    EXPECT_EQ(BoardOf(service, "Power", {{Key::QUERY_COUNT, 1}}), R"({"#Hald":850})");
    EXPECT_EQ(BoardOf(service, "Power", {{Key::QUERY_COUNT, 1}, {Key::ORDER_BY, 1}}), R"({"Ana":800})");
    const auto today = [&] { return BoardOf(service, "Power", {{Key::QUERY_IS_DAILY, 1}}); };
    EXPECT_EQ(today(), R"({"Bo \"&\" 烬":800,"Ana":800})");
    EXPECT_EQ(BoardOf(service, "Level"), R"({"Ana":3,"#Hald":0})");
    EXPECT_EQ(BoardOf(service, "LevelPass"), R"({"Ana":600,"#Hald":0})");
    SetScore(service, "a", "Power", 700);
    EXPECT_EQ(today(), R"({"Bo \"&\" 烬":800,"Ana":700})");
    WallClock::Set(WallClock::UtcTicks() + 86400 * WallClock::ticksPerSecond);
    // Games repeat their scores. An equal score must keep its time.
    SetScore(service, "b", "Power", 800);
    EXPECT_EQ(today(), "{}");
    SetScore(service, "a", "Power", 800);
    EXPECT_EQ(today(), R"({"Ana":800})");
    EXPECT_EQ(BoardOf(service, "Power"), R"({"#Hald":850,"Bo \"&\" 烬":800,"Ana":800})");
    EXPECT_EQ(Complaints(), "");
}

TEST(RankingService, KeepsTheNamesAndScoresOfAThousandPlayers)
{
    WriteLegends("");
    constexpr int clients = 1000;
    const auto nameOf = [](int i) { return "守住城墙也守住火种的人们中的第" + std::to_string(i) + "名"; };
    const auto deviceOf = [](int i) { return "device " + std::to_string(i); };
    {
        RankingService service("test.db");
        ASSERT_TRUE(service.Open(0, true));
        for (int i = 0; i < clients; ++i) {
            SetScore(service, deviceOf(i), "Power", i);
            ASSERT_EQ(Rename(service, deviceOf(i), nameOf(i)), nameOf(i));
        }
    }
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    const std::string lastOnBoard = nameOf(clients - RankingService::mostPlaces);
    EXPECT_NE(BoardOf(service, "Power").find(lastOnBoard), std::string::npos) << "the answer is too long";
    for (int i = 0; i < clients; ++i) {
        // The player in the last place must be number i. A high score then moves them up, so that the next one is last.
        ASSERT_EQ(BoardOf(service, "Power", {{Key::QUERY_COUNT, 1}, {Key::ORDER_BY, 1}}),
                  "{\"" + nameOf(i) + "\":" + std::to_string(i) + "}");
        SetScore(service, deviceOf(i), "Power", clients + i);
    }
}

TEST(RankingService, AnswersManyClientsAtTheSameTime)
{
    WriteLegends("");
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    std::vector<Client> clients(100);
    for (Client& client : clients) {
        client.request = {Code::QUERY_USERNAME,
                          {{Key::GAME_ID, RankingService::GameId()}, {Key::UNICODE, std::string("device")}}};
        client.peer.Connect("127.0.0.1:" + std::to_string(service.Port()), RankProtocol::application);
    }
    const auto turn = [&] {
        service.Serve();
        for (Client& client : clients) client.Serve();
    };
    EXPECT_TRUE(TurnUntil(turn, [&] { return std::ranges::all_of(clients, &Client::isGone); }));
    EXPECT_TRUE(std::ranges::all_of(clients, [](const Client& client) { return client.answer.has_value(); }));
}

TEST(RealtimePeer, ReachesAServiceAgainThatOnceAnsweredTooLate)
{
    WriteLegends("");
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    Client client;
    client.request = {Code::QUERY_USERNAME,
                      {{Key::GAME_ID, RankingService::GameId()}, {Key::UNICODE, std::string("device")}}};
    const auto connectAndWait = [&](bool isServing) {
        client.isGone = false;
        client.peer.Connect("127.0.0.1:" + std::to_string(service.Port()), RankProtocol::application);
        const auto turn = [&] {
            if (isServing) service.Serve();
            client.Serve();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        };
        EXPECT_TRUE(TurnUntil(turn, [&] { return client.isGone; }));
    };
    connectAndWait(false);
    EXPECT_FALSE(client.answer);
    connectAndWait(true);
    EXPECT_TRUE(client.answer);
}

TEST(RankingService, DamagedMessagesNeitherStopItNorChangeOtherPlayers)
{
    WriteLegends(R"(<legends name="Hald" Power="5"/>)");
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    Rename(service, "a", "Ana");
    SetScore(service, "a", "Power", 7);
    std::minstd_rand random(1);
    const std::string valid = RealtimeMessage{
        Code::SET_RANK_DATA | Code::MODIFY_USERNAME | Code::QUERY_RANK_DATA,
        {{Key::GAME_ID, RankingService::GameId()},
         {Key::UNICODE, std::string("\nHald")}, // identity of the legend Hald, which no device may use
         {Key::USERNAME, std::string("Ana")},
         {Key::RECORD_ID, std::string("Power")},
         {Key::RECORD_VALUE,
          1'000'000}}}.ToBytes();
    for (int i = 0; i < 20'000; ++i) {
        std::string bytes = valid;
        for (int change = 0; change < i % 4; ++change) bytes[random() % bytes.size()] = static_cast<char>(random());
        if (i % 5 == 0) bytes.resize(random() % bytes.size());
        // A changed message may contain a new device's identity and so create a player. That is allowed.
        if (const auto message = RealtimeMessage::FromBytes(bytes)) service.Answer(*message);
    }
    const auto board = ReadJsonObject(BoardOf(service, "Power"));
    ASSERT_TRUE(board);
    EXPECT_EQ(board->at("Ana"), "7");
    EXPECT_EQ(board->at("#Hald"), "5");

    // A client of another application is refused, and the service continues.
    Client stranger;
    stranger.peer.Connect("127.0.0.1:" + std::to_string(service.Port()), "Somebody");
    const auto turn = [&] {
        service.Serve();
        stranger.peer.Serve();
    };
    EXPECT_TRUE(TurnUntil(turn, [&] { return stranger.isGone; }));
    EXPECT_FALSE(stranger.answer);
    EXPECT_EQ(Rename(service, "a", "Ana"), "Ana");
}

TEST(DesktopKits, GiveEachDataFolderItsOwnIdentity)
{
    DesktopKits::Provide();
    const std::string start = Application::DataFolder();
    const auto identityIn = [&](const char* folder) {
        Application::SetDataFolder(start + folder);
        Preferences::Load();
        const std::string identity = PavoSDK::GetUnicode();
        Preferences::Flush();
        return identity;
    };
    const std::string first = identityIn("/first"), second = identityIn("/second");
    EXPECT_EQ(first.size(), 36u) << first;
    EXPECT_NE(first, second);
    EXPECT_EQ(identityIn("/first"), first);
}

TEST(RankDataController, ReplacesWaitingRequestsByNewerOnesOfTheSameKind)
{
    AddPlayers({});
    Show("<Object><RankDataController/></Object>");
    std::vector<std::string> answers;
    const auto note = [&](const std::string& request) {
        return RankDataController::Response{RankDataController::_instance.Get(),
                                            [&answers, request](int operation, const RealtimeValues& values) {
                                                answers.push_back(request + std::to_string(operation) +
                                                                  (values.contains(Key::RECORD_VALUE) ? " board" : ""));
                                            }};
    };
    const auto frame = [] { FrameLoop::Step(0.02f); };
    const RealtimeValues power{{Key::RECORD_ID, std::string("Power")}, {Key::GAME_ID, 4}};
    RankDataController::SendRankRequest(Code::QUERY_USERNAME, {}, note("replaced "));
    RankDataController::SendRankRequest(Code::QUERY_RANK_DATA, power, note("first "));
    // A request that was already sent can't be replaced.
    EXPECT_TRUE(TurnUntil(frame, [&] { return RankDataController::_instance->isWaitingForAnswer(); }));
    RankDataController::SendRankRequest(Code::QUERY_RANK_DATA, power, note("replaced "));
    RankDataController::SendRankRequest(Code::QUERY_USERNAME, {}, note("second "));
    EXPECT_TRUE(TurnUntil(frame, [&] { return answers.size() == 2; }));
    EXPECT_EQ(answers, (std::vector<std::string>{"first 8 board", "second 2"}));
}

TEST(RankDataController, SendsWhatTheServiceLacksOnceItCanBeReached)
{
    AddPlayers({{"Ana", 5}, {"Bo", 6}});
    Preferences::SetText("device_identity", "device of Bo");
    Preferences::SetInt("StorePower", 7);
    Preferences::SetInt("StoreStage", 8);
    Preferences::SetInt("StoreLevel", 4); // less than the service has, as after a restored backup
    Stopwatch::testMilliseconds = 0;
    // There is no service at this address.
    Show(R"(<Object><RankDataController serverAddress="127.0.0.1"/></Object>)");
    const auto frame = [] { FrameLoop::Step(0.02f); };
    const auto waitUntilIdle = [&] {
        frame();
        EXPECT_TRUE(TurnUntil(frame, [] { return RankDataController::_instance->isIdle(); }));
    };
    std::string answers;
    PlatformServices::ClaimRankUserName(
        "Bob", {RankDataController::_instance.Get(), [&](bool isOurs) { answers += isOurs ? "free " : "taken "; }});
    PlatformServices::SendMissingRankScores();
    waitUntilIdle();
    // Requests work as soon as there is a service. Scores and the name follow a minute after the failure.
    RankDataController::_instance->serverAddress = "";
    std::string name;
    PlatformServices::AskRankUserName(
        {RankDataController::_instance.Get(), [&](const std::string& answer) { name = answer; }});
    waitUntilIdle();
    EXPECT_EQ(name, "Bo");
    Stopwatch::testMilliseconds = 60'000;
    EXPECT_EQ(answers, "");
    for (int board = 0; board < 3; ++board) waitUntilIdle();
    EXPECT_EQ(answers, "free ");
    Destroy(RankDataController::_instance->object());
    frame();
    RankingService service(ownFile);
    ASSERT_TRUE(service.Open(0, true));
    EXPECT_EQ(BoardOf(service, "Power"), R"({"Bob":7,"Ana":5})");
    EXPECT_EQ(BoardOf(service, "LevelPass"), R"({"Bob":8,"Ana":5})");
    EXPECT_EQ(BoardOf(service, "Level"), R"({"Bob":6,"Ana":5})");
}

TEST(RankDataController, SendsTheNamesAndScoresOfThePlayer)
{
    AddPlayers({{"Ana", 5}});
    Show("<Object><RankDataController/></Object>");
    const auto waitUntilIdle = [] {
        EXPECT_TRUE(TurnUntil([] { FrameLoop::Step(0.02f); }, [] { return RankDataController::_instance->isIdle(); }));
    };
    std::string answers;
    const Callback<void(bool)> onAnswer{RankDataController::_instance.Get(),
                                        [&](bool isOurs) { answers += isOurs ? "free " : "taken "; }};
    for (const char* name : {"Ana", " B\u200bo ", "Bo"}) {
        PlatformServices::ClaimRankUserName(name, onAnswer);
        waitUntilIdle();
    }
    EXPECT_EQ(answers, "taken free free ");
    // The player chooses another name before the answer arrives.
    PlatformServices::ClaimRankUserName("Ana", onAnswer);
    EXPECT_TRUE(
        TurnUntil([] { FrameLoop::Step(0.02f); }, [] { return RankDataController::_instance->isWaitingForAnswer(); }));
    PlatformServices::ClaimRankUserName("Boris", onAnswer);
    waitUntilIdle();
    EXPECT_EQ(answers, "taken free free free ");
    // Several requests in one frame all arrive. If two are for the same board, the last one counts.
    for (const int power : {6, 7}) PlatformServices::SendRankRecord("Power", power);
    PlatformServices::SendRankLevel(4);
    PlatformServices::SendRankRecord("LevelPass", 9);
    PlatformServices::ClaimRankUserName("Bob", onAnswer);
    waitUntilIdle();
    EXPECT_EQ(RankController::LocalStorePower(), 7);
    EXPECT_EQ(RankController::LocalStoreLevel(), 4);
    Destroy(RankDataController::_instance->object());
    FrameLoop::Step(0.02f);
    RankingService service(ownFile);
    ASSERT_TRUE(service.Open(0, true));
    EXPECT_EQ(BoardOf(service, "Power"), R"({"Bob":7,"Ana":5})");
    EXPECT_EQ(BoardOf(service, "Level"), R"({"Ana":5,"Bob":4})");
    EXPECT_EQ(BoardOf(service, "LevelPass"), R"({"Bob":9,"Ana":5})");
}

TEST(RankController, ShowsTheLeadersAndThePlayersOwnPlace)
{
    AddPlayers({{"A", 590}, {"B", 580}, {"C", 580}});
    Preferences::SetText("device_identity", "device of C");
    Preferences::SetInt("StorePower", 580);
    Preferences::SetInt("StoreLevel", 570);
    Preferences::SetInt("StoreStage", 585); // not yet sent to the service
    Show("<Object><RankDataController/></Object>");
    WriteResource("UI/Row.xml", R"(<Object><ItemView firstObj="1" secondObj="2" thirdObj="3" NameText="Name"/>
        <Object name="1"/><Object name="2"/><Object name="3"/><Object name="Name"><Label/></Object></Object>)");
    SceneObject& top = Show(R"(<Object><RankController viewTemplate="UI/Row" list="List" myRankValueTxt="Own"/>
        <Object name="List"><ScrollView/><Object name="Lines"/></Object><Object name="Own"><Label/></Object></Object>)");
    auto& board = *top.Get<RankController>();
    const auto& lines = top.Child("List/Lines")->Children();
    const auto frame = [] { FrameLoop::Step(0.02f); };
    EXPECT_TRUE(TurnUntil(frame, [&] { return lines.size() == 3; }));
    EXPECT_EQ(RankController::UserName, "C");
    const auto& own = *top.Child("Own")->Get<Label>();
    EXPECT_EQ(own.text, "3");
    for (int i = 0; i < 3; ++i)
        for (int medal = 0; medal < 3; ++medal) EXPECT_EQ(lines[i]->Children()[medal]->isActiveSelf(), i == medal);

    // The player opens another board before the answer arrives. The answer must be kept for the first board.
    board.SwitchRankDataView(OmbrecastRankType::LevelPass);
    EXPECT_TRUE(TurnUntil(frame, [] { return RankDataController::_instance->isWaitingForAnswer(); }));
    board.SwitchRankDataView(OmbrecastRankType::Power);
    EXPECT_TRUE(TurnUntil(frame, [] { return RankDataController::_instance->isIdle(); }));
    EXPECT_EQ(own.text, "3");
    board.SwitchRankDataView(OmbrecastRankType::LevelPass);
    frame();
    EXPECT_TRUE(RankDataController::_instance->isIdle());
    EXPECT_EQ(own.text, "2") << "the game must have sent the score that the service didn't know";

    // The service has a higher score than this game, as after an older copy was loaded. The game must not overwrite it.
    board.SwitchRankDataView(OmbrecastRankType::Level);
    EXPECT_TRUE(TurnUntil(frame, [] { return RankDataController::_instance->isIdle(); }));
    EXPECT_EQ(own.text, "3");
}
