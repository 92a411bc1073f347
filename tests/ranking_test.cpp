// The ranking service, the game's client and the board, over the loopback.
#include "services/ranking_service.h"

#include "common/platform_services.h"
#include "complaints.h"
#include "engine/application.h"
#include "engine/game_time.h"
#include "engine/json.h"
#include "engine/preferences.h"
#include "engine/record_store.h"
#include "files.h"
#include "screens/lobby/rank_controller.h"
#include "services/desktop_kits.h"
#include "services/pavo_sdk.h"
#include "services/rank_data_controller.h"
#include "show.h"

#include <arpa/inet.h>
#include <array>
#include <chrono>
#include <random>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace {
using Code = RankDataOperationCode;
using Key = RankDataParamCode;

constexpr const char* ownFile = "ranking.db"; // of the service in the game's process

void WriteLegends(const std::string& legends)
{
    WriteResource("Settings/AndroidBuild.xml", R"(<HalvardBuildSetting gameId="77"/>)");
    WriteResource("Settings/RankingLegends.xml", "<RankingLegends>" + legends + "</RankingLegends>");
}

// Turns until the condition holds; none of them waits for the network longer than a few seconds.
template <class Turn, class Condition>
bool TurnUntil(Turn turn, Condition condition)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(8);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        turn();
    }
    return true;
}

struct Client : RealtimePeer::Listener {
    RealtimePeer peer{*this};
    RealtimeMessage request;
    std::optional<RealtimeMessage> answer;
    bool isAsking = false, isGone = false;
    Stopwatch sinceAsked;

    // As the game does, it asks again when a question gets lost: the service hears only so much of one address.
    void Serve()
    {
        peer.Serve();
        if (isAsking && sinceAsked.Milliseconds() > 300) Ask();
    }
    void Ask()
    {
        isAsking = true;
        sinceAsked.Restart();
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

std::string Rename(RankingService& service, const std::string& player, const std::string& name)
{
    return CommonExtension::GetStringData(Ask(service, player, Code::MODIFY_USERNAME, {{Key::USERNAME, name}}),
                                          Key::USERNAME);
}

void SetScore(RankingService& service, const std::string& player, const std::string& board, int score)
{
    Ask(service, player, Code::SET_RANK_DATA, {{Key::RECORD_ID, board}, {Key::RECORD_VALUE, score}});
}

std::string BoardOf(RankingService& service, const std::string& board, RealtimeValues values = {})
{
    values[Key::RECORD_ID] = board;
    return CommonExtension::GetStringData(Ask(service, "anybody", Code::QUERY_RANK_DATA, values), Key::RECORD_VALUE);
}

// Greetings that nobody finishes, each from another socket of this address.
class Flood {
public:
    Flood(const char* address, int port)
    {
        sockaddr_in from{}, to{};
        from.sin_family = to.sin_family = AF_INET;
        inet_pton(AF_INET, address, &from.sin_addr);
        to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        to.sin_port = htons(static_cast<std::uint16_t>(port));
        for (int& each : sockets) {
            each = socket(AF_INET, SOCK_DGRAM, 0);
            EXPECT_EQ(bind(each, reinterpret_cast<sockaddr*>(&from), sizeof from), 0);
            EXPECT_EQ(connect(each, reinterpret_cast<sockaddr*>(&to), sizeof to), 0);
        }
    }
    ~Flood()
    {
        for (const int each : sockets) close(each);
    }

    void Greet(int count)
    {
        while (count-- > 0) {
            std::string greeting;
            const auto put = [&greeting](std::uint32_t value, int size) {
                while (size-- > 0) greeting += static_cast<char>(value >> 8 * size);
            };
            put(0x8FFF0001, 4);              // to nobody yet, and when
            put(0x82FF0001, 4);              // a greeting that wants an answer
            put(0xFFFF, 4);                  // its own place and sessions
            put(1400, 4), put(65536, 4);     // sizes
            put(1, 4), put(0, 4), put(0, 4); // one channel, any speed
            put(5000, 4), put(2, 4), put(2, 4);
            put(++sent, 4), put(0, 4);
            EXPECT_EQ(send(sockets[sent % sockets.size()], greeting.data(), greeting.size(), 0), std::ssize(greeting));
        }
    }

private:
    std::array<int, 300> sockets;
    std::uint32_t sent = 0;
};

// A service whose boards hold nobody but these, each with the same score on all.
void Prepare(const std::vector<std::pair<std::string, int>>& players)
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

TEST(RealtimeMessage, ArrivesWholeOrNotAtAll)
{
    const RealtimeMessage message{10, {{0, -7}, {2, std::string("烬\0城", 7)}, {255, std::string()}}};
    const std::string bytes = message.ToBytes();
    const auto read = RealtimeMessage::FromBytes(bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->operation, 10);
    EXPECT_EQ(read->values, message.values);
    const std::size_t whole[] = {1, 7, 20, 26}; // where a value ends
    for (std::size_t length = 0; length <= bytes.size(); ++length)
        EXPECT_EQ(RealtimeMessage::FromBytes(bytes.substr(0, length)).has_value(),
                  std::ranges::count(whole, length) == 1)
            << length;
    EXPECT_FALSE(RealtimeMessage::FromBytes(std::string("\x02\x02t\x01\0\0\0\xff", 8))); // no UTF-8
    EXPECT_FALSE(RealtimeMessage::FromBytes("\x02\x02t\xff\xff\xff\xffx"));              // longer than all there is
}

TEST(RankingService, ListsEachPlayerByHisLastScoreAndANameOfHisOwn)
{
    WriteLegends(R"(<legends name="Hald" Power="850"/>)");
    WriteResource("Database/Xml Data/AccountLevelTable.xml", "<Root><Item/><Item/><Item/></Root>");
    {
        RankingService service("test.db");
        ASSERT_TRUE(service.Open(0, true));
        EXPECT_EQ(Rename(service, "a", "Ana"), "Ana");
        const std::string given = Rename(service, "b", "Ana"); // taken
        EXPECT_TRUE(given.starts_with('#')) << given;
        for (const char* refused : {"", " Bo", "#Hald", "Bo\n", "a name that goes on for ever", "An\u200ba", "\u3164",
                                    "Bo\u2028", "\u202eoB", "B\u0085o", "B\u00a0o"})
            EXPECT_EQ(Rename(service, "b", refused), given) << refused;
        EXPECT_EQ(Rename(service, "b", "Bo \"&\" 烬"), "Bo \"&\" 烬");
        SetScore(service, "a", "Power", 999);
        SetScore(service, "b", "Power", 800);
        SetScore(service, "a", "Power", 800); // his deck is weaker now: he has this score later than Bo
        SetScore(service, "a", "Level", 3);
        SetScore(service, "a", "Wealth", 3); // no such board
        SetScore(service, "a", "Power", -1);
        SetScore(service, "a", "Level", 4); // more than there are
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
    EXPECT_EQ(today(), "{}");
    SetScore(service, "a", "Power", 700);
    EXPECT_EQ(today(), R"({"Ana":700})");
    EXPECT_EQ(Complaints(), "");
}

TEST(RankingService, LosesNothingOfAThousandClients)
{
    WriteLegends("");
    constexpr int clients = 1000;
    const auto nameOf = [](int i) { return "Player " + std::to_string(i); };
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
    for (int i = 0; i < clients; ++i) {
        // The lowest so far leaves the board once he has been seen.
        ASSERT_EQ(BoardOf(service, "Power", {{Key::QUERY_COUNT, 1}, {Key::ORDER_BY, 1}}),
                  "{\"" + nameOf(i) + "\":" + std::to_string(i) + "}");
        SetScore(service, deviceOf(i), "Power", clients + i);
    }
}

TEST(RankingService, AnswersAThousandClientsWhileAnotherAddressFloodsIt)
{
    WriteLegends("");
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    Flood flood("127.0.0.2", service.Port());
    constexpr int clients = 1000, atOnce = 50;
    int answered = 0;
    for (int first = 0; first < clients; first += atOnce) {
        std::vector<std::unique_ptr<Client>> group;
        for (int i = first; i < first + atOnce; ++i) {
            auto& client = *group.emplace_back(std::make_unique<Client>());
            client.request = {Code::SET_RANK_DATA,
                              {{Key::GAME_ID, RankingService::GameId()},
                               {Key::UNICODE, "device " + std::to_string(i)},
                               {Key::RECORD_ID, std::string("Power")},
                               {Key::RECORD_VALUE, i}}};
            client.peer.Connect("127.0.0.1:" + std::to_string(service.Port()), RankProtocol::application);
        }
        const auto turn = [&] {
            flood.Greet(20);
            service.Serve();
            for (const auto& client : group) client->Serve();
        };
        EXPECT_TRUE(TurnUntil(turn, [&] { return std::ranges::all_of(group, &Client::isGone); }));
        answered +=
            static_cast<int>(std::ranges::count_if(group, [](const auto& each) { return each->answer.has_value(); }));
    }
    EXPECT_EQ(answered, clients);
}

TEST(RankingService, HearsOnlySoManyQuestionsOfOneAddress)
{
    struct Chatterer : RealtimePeer::Listener {
        bool isConnected = false;
        int answers = 0;
        void OnStatusChanged(int status) override { isConnected = status == RealtimePeer::Connected; }
        void OnResponse(const RealtimeMessage&) override { ++answers; }
    } chatterer;
    WriteLegends("");
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    RealtimePeer peer(chatterer);
    peer.Connect("127.0.0.1:" + std::to_string(service.Port()), RankProtocol::application);
    const auto turn = [&] {
        service.Serve();
        peer.Serve();
    };
    ASSERT_TRUE(TurnUntil(turn, [&] { return chatterer.isConnected; }));
    const RealtimeMessage question{Code::QUERY_USERNAME,
                                   {{Key::GAME_ID, RankingService::GameId()}, {Key::UNICODE, std::string("device")}}};
    const Stopwatch since;
    constexpr int questions = 50'000, mostInASecond = 2500;
    for (int i = 0; i < questions; ++i) {
        peer.Send(question);
        if (i % 100 == 0) turn();
    }
    EXPECT_GT(chatterer.answers, 0);
    EXPECT_LT(chatterer.answers, mostInASecond * (2 + since.Milliseconds() / 1000));
}

TEST(RankingService, TellsNobodyWhatItCouldNotWrite)
{
    WriteLegends("");
    {
        RankingService service("test.db");
        ASSERT_TRUE(service.Open(0, true));
        Rename(service, "a", "Ana");
        SetScore(service, "a", "Power", 7);
        LimitFiles limit(1); // as good as a full disk
        EXPECT_EQ(Rename(service, "a", "Anabel"), "");
        SetScore(service, "a", "Power", 9);
        SetScore(service, "b", "Power", 8);
        EXPECT_EQ(BoardOf(service, "Power"), R"({"Ana":7})");
    }
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    EXPECT_EQ(BoardOf(service, "Power"), R"({"Ana":7})");
}

TEST(RankingService, TakesOnlySoManyNewPlayersOfOneAddress)
{
    WriteLegends("");
    Stopwatch::testMilliseconds = 0;
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    int admitted = 0;
    const auto bring = [&](int players) {
        for (int i = 0; i < players; ++i) {
            static int device = 0;
            admitted += !Ask(service, "device " + std::to_string(++device), Code::QUERY_USERNAME).empty();
        }
    };
    bring(1010);
    EXPECT_EQ(admitted, 1000);
    EXPECT_FALSE(Ask(service, "device 1", Code::QUERY_USERNAME).empty()) << "who is known stays welcome";
    Stopwatch::testMilliseconds = 60'000;
    bring(110);
    EXPECT_EQ(admitted, 1100);
}

TEST(RankingService, StrangersNeitherStopItNorReachTheirNeighbours)
{
    WriteLegends(R"(<legends name="Hald" Power="5"/>)");
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    Rename(service, "a", "Ana");
    SetScore(service, "a", "Power", 7);
    std::minstd_rand random(1);
    const std::string sound = RealtimeMessage{
        Code::SET_RANK_DATA | Code::MODIFY_USERNAME | Code::QUERY_RANK_DATA,
        {{Key::GAME_ID, RankingService::GameId()},
         {Key::UNICODE, std::string("\nHald")}, // the legend's own place
         {Key::USERNAME, std::string("Ana")},
         {Key::RECORD_ID, std::string("Power")},
         {Key::RECORD_VALUE,
          1'000'000}}}.ToBytes();
    for (int i = 0; i < 20'000; ++i) {
        std::string bytes = sound;
        for (int change = 0; change < i % 4; ++change) bytes[random() % bytes.size()] = static_cast<char>(random());
        if (i % 5 == 0) bytes.resize(random() % bytes.size());
        // Whoever has made himself a device by chance may have a place: not that of another.
        if (const auto message = RealtimeMessage::FromBytes(bytes)) service.Answer(*message);
    }
    const auto board = ReadJsonObject(BoardOf(service, "Power"));
    ASSERT_TRUE(board);
    EXPECT_EQ(board->at("Ana"), "7");
    EXPECT_EQ(board->at("#Hald"), "5");

    // Bytes that are no message, and an application that is none of ours.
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

TEST(DesktopKits, GiveEachDataFolderAnIdentityOfItsOwn)
{
    DesktopKits::Provide();
    const std::string start = Application::DataFolder();
    const auto identityIn = [&](const char* folder) {
        Application::SetDataFolder(start + folder);
        Preferences::Load();
        return PavoSDK::GetUnicode();
    };
    const std::string first = identityIn("/first"), second = identityIn("/second");
    EXPECT_EQ(first.size(), 36u) << first;
    EXPECT_NE(first, second);
    Preferences::SetText("device_identity", RankProtocol::sharedIdentity); // as earlier versions stored it
    const std::string third = PavoSDK::GetUnicode();
    EXPECT_EQ(third.size(), 36u) << third;
    Preferences::Flush();
    EXPECT_EQ(identityIn("/second"), third);
}

TEST(RankingService, ForgetsThePlayerWhomAllDevicesShared)
{
    WriteLegends("");
    {
        RecordStore records("test.db");
        records.Save("Names", RankProtocol::sharedIdentity, "Ana");
        records.Save("Power", RankProtocol::sharedIdentity, "5 0");
        ASSERT_TRUE(records.Write());
    }
    RankingService service("test.db");
    ASSERT_TRUE(service.Open(0, true));
    EXPECT_EQ(BoardOf(service, "Power"), "{}");
    EXPECT_EQ(Rename(service, "device of Ana", "Ana"), "Ana");
    // A game that isn't updated yet can't keep a name from its player.
    EXPECT_NE(Rename(service, RankProtocol::sharedIdentity, "Bo"), "Bo");
    EXPECT_EQ(Rename(service, "device of Bo", "Bo"), "Bo");
}

TEST(RankDataController, KeepsTheNewestRequestThatWaitsAndGivesEachItsOwnAnswer)
{
    Prepare({});
    Show("<Object><RankDataController/></Object>");
    std::vector<std::string> answers;
    const auto note = [&](const std::string& who) {
        return RankDataController::Response{RankDataController::_instance.Get(),
                                            [&answers, who](int operation, const RealtimeValues& values) {
                                                answers.push_back(who + std::to_string(operation) +
                                                                  (values.contains(Key::RECORD_VALUE) ? " board" : ""));
                                            }};
    };
    const auto frame = [] { FrameLoop::Step(0.02f); };
    const RealtimeValues power{{Key::RECORD_ID, std::string("Power")}, {Key::GAME_ID, 4}};
    RankDataController::SendRankRequest(Code::QUERY_USERNAME, {}, note("replaced "));
    RankDataController::SendRankRequest(Code::QUERY_RANK_DATA, power, note("first "));
    // The moment in which the first is on its way.
    EXPECT_TRUE(TurnUntil(frame, [&] { return RankDataController::_instance->isWaitingForAnswer(); }));
    RankDataController::SendRankRequest(Code::QUERY_RANK_DATA, power, note("replaced "));
    RankDataController::SendRankRequest(Code::QUERY_USERNAME, {}, note("second "));
    EXPECT_TRUE(TurnUntil(frame, [&] { return answers.size() == 2; }));
    EXPECT_EQ(answers, (std::vector<std::string>{"first 8 board", "second 2"}));
}

TEST(RankDataController, GivesUpWhereNobodyListensAndAsksAnewLater)
{
    DesktopKits::Provide();
    Show(R"(<Object><RankDataController serverAddress="127.0.0.1"/></Object>)");
    RankDataController::SendRankRequest(Code::QUERY_USERNAME);
    const auto frame = [] { FrameLoop::Step(0.02f); };
    EXPECT_TRUE(TurnUntil(frame, [] { return RankDataController::_instance->isIdle(); }));
    RankDataController::_instance->serverAddress = "";
    std::string name;
    PlatformServices::AskRankUserName(
        {RankDataController::_instance.Get(), [&](const std::string& answer) { name = answer; }});
    EXPECT_TRUE(TurnUntil(frame, [&] { return !name.empty(); }));
}

TEST(RankDataController, SendsWhatTheRulesTellOfThePlayer)
{
    Prepare({{"Ana", 5}});
    Preferences::SetInt("StoreLevel", 4); // the service knows it under another identity only
    Show("<Object><RankDataController/></Object>");
    const auto settle = [] {
        EXPECT_TRUE(TurnUntil([] { FrameLoop::Step(0.02f); }, [] { return RankDataController::_instance->isIdle(); }));
    };
    std::string heard;
    const Callback<void(bool)> hear{RankDataController::_instance.Get(),
                                    [&](bool isOurs) { heard += isOurs ? "free " : "taken "; }};
    for (const char* name : {"Ana", " B\u200bo ", "Bo"}) {
        PlatformServices::ClaimRankUserName(name, hear);
        settle();
    }
    EXPECT_EQ(heard, "taken free free ");
    // What comes at one moment arrives, each with its last value.
    for (const int power : {6, 7}) PlatformServices::SendRankRecord("Power", power);
    PlatformServices::SendRankLevel(4);
    PlatformServices::SendRankRecord("LevelPass", 9);
    PlatformServices::ClaimRankUserName("Bob", hear);
    settle();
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

TEST(RankController, ShowsWhoLeadsAndWhereThePlayerStands)
{
    Prepare({{"A", 590}, {"B", 580}, {"C", 580}});
    for (const char* key : {"device_identity", "ranked_identity"}) Preferences::SetText(key, "device of C");
    Preferences::SetInt("StorePower", 580);
    Preferences::SetInt("StoreLevel", 570);
    Preferences::SetInt("StoreStage", 585); // the service has never heard of it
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

    // The player changes his mind before the answer comes: it is kept for the board that he asked for.
    board.SwitchRankDataView(OmbrecastRankType::LevelPass);
    EXPECT_TRUE(TurnUntil(frame, [] { return RankDataController::_instance->isWaitingForAnswer(); }));
    board.SwitchRankDataView(OmbrecastRankType::Power);
    EXPECT_TRUE(TurnUntil(frame, [] { return RankDataController::_instance->isIdle(); }));
    EXPECT_EQ(own.text, "3");
    board.SwitchRankDataView(OmbrecastRankType::LevelPass);
    frame();
    EXPECT_TRUE(RankDataController::_instance->isIdle());
    EXPECT_EQ(own.text, "2") << "the record has arrived after all";

    // The service knows a higher one than this game: it keeps it.
    board.SwitchRankDataView(OmbrecastRankType::Level);
    EXPECT_TRUE(TurnUntil(frame, [] { return RankDataController::_instance->isIdle(); }));
    EXPECT_EQ(own.text, "未上榜");
}
