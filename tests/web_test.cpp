// Tests the web client, and the services that use it, with a small server on this machine.
#include "engine/web_request.h"

#include "complaints.h"
#include "engine/native_kit.h"
#include "engine/preferences.h"
#include "files.h"
#include "services/desktop_kits.h"
#include "services/pavo_sdk.h"
#include "services/rank_manager.h"
#include "services/web_services.h"
#include "show.h"

#include <arpa/inet.h>
#include <atomic>
#include <chrono>
#include <mutex>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace {
// Gives each request the same answer, and stores the first line of the request.
class Server {
public:
    Server()
    {
        socket = ::socket(AF_INET, SOCK_STREAM, 0);
        // The zeroed port lets the system pick a free one, so the server can't clash with another
        // program. getsockname reads the chosen port back below.
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        EXPECT_EQ(bind(socket, reinterpret_cast<sockaddr*>(&place), size), 0);
        EXPECT_EQ(listen(socket, 8), 0);
        getsockname(socket, reinterpret_cast<sockaddr*>(&place), &size);
        address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
        // The thread starts in the body and not in an initializer list, because mutex and the
        // strings are declared after it and would not exist yet. The socket already listens by
        // then, so clients can connect as soon as the constructor returns.
        thread = std::thread([this] { Serve(); });
    }
    ~Server()
    {
        // On Linux this makes the waiting accept fail, which ends the loop in Serve. Closing comes
        // after the join, so the thread can't use a descriptor number that has been closed and
        // given to something else.
        shutdown(socket, SHUT_RDWR);
        thread.join();
        close(socket);
    }

    // Applies to the requests answered from now on. Serve holds the same lock while it sends, so
    // an answer can't change halfway.
    void SetAnswer(const std::string& body, const std::string& status = "200 OK")
    {
        const std::lock_guard lock(mutex);
        // There is no Content-Length, so the end of the connection marks the end of the body. That
        // is why Serve must close each client after its answer.
        answer = "HTTP/1.1 " + status + "\r\nConnection: close\r\n\r\n" + body;
    }
    // Returns the requests since the last call, one per line, and forgets them.
    std::string TakeRequests()
    {
        const std::lock_guard lock(mutex);
        return std::exchange(requests, "");
    }

    std::string address;

private:
    void Serve()
    {
        for (int client; (client = accept(socket, nullptr, nullptr)) >= 0; close(client)) {
            // Without this limit, a client that connects but sends nothing would block recv, and
            // with it the join in the destructor.
            const timeval patience{2, 0};
            setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
            std::string text;
            char buffer[4096];
            // A request can arrive in pieces, so the whole text so far is searched for the blank
            // line that ends the headers.
            for (ssize_t count;
                 text.find("\r\n\r\n") == std::string::npos && (count = recv(client, buffer, sizeof buffer, 0)) > 0;)
                text.append(buffer, count);
            const std::lock_guard lock(mutex);
            // Turns "GET /path?b= HTTP/1.1" into "GET /path?b=". It is stored before the answer is
            // sent, so a test that has its answer also finds the request.
            requests += text.substr(0, text.find(" HTTP")) + "\n";
            // send may take only a part of a long answer. MSG_NOSIGNAL turns a client that hangs
            // up early into an error that ends the loop, where a signal would end the whole test
            // program.
            for (std::size_t sent = 0; sent < answer.size();) {
                const ssize_t count = send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
                if (count <= 0) break;
                sent += count;
            }
        }
    }

    int socket;
    std::thread thread;
    std::mutex mutex;
    std::string answer, requests;
};

// Runs frames until the condition holds, or for at most ten seconds of real time. The short sleep
// gives the server's thread time to work. The condition is asked once more at the end, so the
// result is its latest state.
template <class Condition>
bool StepUntil(Condition condition)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition() && std::chrono::steady_clock::now() < end) {
        FrameLoop::Step(0.02f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return condition();
}

// Writes the settings that the services read, so it comes before Show. The game id 77 and the
// identity "me" appear again in the expected requests as gameid=77 and idfa=me.
void SetServices(const std::string& attributes)
{
    DesktopKits::Provide();
    Preferences::SetText("device_identity", "me");
    WriteResource("Settings/AndroidBuild.xml", R"(<HalvardBuildSetting gameId="77"/>)");
    WriteResource("Settings/WebServices.xml", "<WebServices " + attributes + "/>");
}
}

TEST(WebRequest, AnswersExactlyOnceAndNeverInsideTheCall)
{
    Server server;
    SceneObject& owner = Show("<Object/>");
    std::vector<WebRequest::Answer> answers;
    // Sends one request and returns its answer, after checking that nothing arrived inside Get,
    // not even for an address that fails.
    const auto ask = [&](const std::string& address) {
        answers.clear();
        WebRequest::Get(address, {{"name", "A&B 烬"}, {"b", ""}},
                        {&owner, [&](const WebRequest::Answer& answer) { answers.push_back(answer); }});
        EXPECT_TRUE(answers.empty());
        EXPECT_TRUE(StepUntil([&] { return !answers.empty(); })) << address;
        // A second answer would arrive in these extra frames and make the count 2.
        FrameLoop::Steps(3);
        EXPECT_EQ(answers.size(), 1u);
        return answers.empty() ? WebRequest::Answer() : answers.front();
    };
    server.SetAnswer("all is well");
    EXPECT_EQ(ask(server.address + "/path").text, "all is well");
    // A raw "&" would end the value early, so it becomes %26. The space becomes %20, the Chinese
    // character its three UTF-8 bytes, and the empty value keeps its "=".
    EXPECT_EQ(server.TakeRequests(), "GET /path?name=A%26B%20%E7%83%AC&b=\n");
    server.SetAnswer("an error page", "500 Internal Server Error");
    EXPECT_FALSE(ask(server.address).isSuccess);
    server.SetAnswer(std::string(5'000'000, 'x')); // more than the client accepts
    EXPECT_FALSE(ask(server.address).isSuccess);
    EXPECT_FALSE(ask("http://127.0.0.1:1").isSuccess); // no server
    EXPECT_FALSE(ask("file:///etc/passwd").isSuccess);
}

TEST(RemoteConfiguration, AddsToItsValuesAndLoadsAgainAfterAPause)
{
    Server server;
    SetServices("configuration=\"" + server.address + "\"");
    server.SetAnswer(R"({"errno":0,"errstr":"SUCCESS","info":{"TTKey":"0","TTName":"烬城","count":5}})");
    Show("<Object><PavoSDK/><RemoteConfiguration/></Object>");
    // No frame has been stepped since Show, so the key still gives "0", the value of a key without
    // an answer.
    EXPECT_EQ(PavoSDK::getConfigJsonData("TTName"), "0");
    EXPECT_TRUE(StepUntil([] { return PavoSDK::getConfigJsonData("TTName") == "烬城"; }));
    EXPECT_EQ(PavoSDK::getConfigJsonData("count"), "5");
    // The answer doesn't contain this key, so it keeps its "0", while the number 5 above is read
    // as text.
    EXPECT_EQ(PavoSDK::getConfigJsonData("statly_key"), "0");
    EXPECT_EQ(server.TakeRequests(), "GET /capi/config?gameid=77&type=a\n");
    EXPECT_EQ(Complaints(), "");

    // Clears the log first, so that the waits below see only complaints about the new answer.
    // Coming back from the pause is what loads the configuration again.
    const auto comeBack = [&](const std::string& answer) {
        server.SetAnswer(answer);
        Log::Clear();
        FrameLoop::ReportPause(true);
        FrameLoop::ReportPause(false);
        FrameLoop::ReportPause(false);
    };
    // One answer lacks its info, one is no JSON, and one wraps a usable answer in an array. Each
    // must lead to a complaint.
    for (const char* nonsense : {R"({"errstr":"SUCCESS"})", "<html>", R"([{"errstr":"SUCCESS","info":{"count":9}}])"}) {
        comeBack(nonsense);
        EXPECT_TRUE(StepUntil([] { return Complaints() != ""; })) << nonsense;
    }
    comeBack(R"({"errstr":"SUCCESS","info":{"count":6}})");
    EXPECT_TRUE(StepUntil([] { return PavoSDK::getConfigJsonData("count") == "6"; }));
    // The new count replaces the old one, and the other two values stay from the first answer.
    EXPECT_EQ(RemoteConfiguration::getConfigJson(), R"({"TTKey":"0","TTName":"烬城","count":"6"})");
}

TEST(RemoteConfiguration, WithoutANetworkTheKitsWaitForTheirKeys)
{
    Server server;
    server.SetAnswer(R"({"errstr":"SUCCESS","info":{"statly_key":"K"}})");
    // Names that end in .invalid are reserved and never resolve, so this load fails without a
    // network.
    SetServices("configuration=\"http://nowhere.invalid\"");
    static std::string startedWith;
    NativeKit::Provide(PavoSDK::kit, [](std::string_view method, const NativeKit::Arguments& arguments) {
        // Appends, so a second start would give "KK" and fail the check at the end.
        if (method == "initStatly") startedWith += std::get<std::string>(arguments[0]);
        return NativeKit::Value{};
    });
    Show("<Object><PavoSDK/><RemoteConfiguration/></Object>");
    EXPECT_TRUE(StepUntil([] { return Complaints() != ""; }));
    EXPECT_EQ(startedWith, "");
    Log::Clear();
    WriteResource("Settings/WebServices.xml", "<WebServices configuration=\"" + server.address + "\"/>");
    // Lets go of the settings loaded earlier, so that the next load finds the new address.
    Resources::Release("Settings/WebServices");
    FrameLoop::ReportPause(true);
    FrameLoop::ReportPause(false);
    EXPECT_TRUE(StepUntil([] { return !startedWith.empty(); }));
    EXPECT_EQ(startedWith, "K");
}

TEST(RemoteConfiguration, WithoutAnAddressTheKitsStartImmediately)
{
    SetServices("");
    static std::string calls;
    NativeKit::Provide(PavoSDK::kit, [](std::string_view method, const NativeKit::Arguments& arguments) {
        calls += method;
        for (const auto& argument : arguments)
            if (const auto* text = std::get_if<std::string>(&argument)) calls += " " + *text;
        calls += "\n";
        // Plays the part of the kit, which replies to the object and method named in the call,
        // here Bridge and AppraiseCompleteCallback.
        if (method == "toolAppraise")
            NativeKit::Send(std::get<std::string>(arguments[2]), std::get<std::string>(arguments[3]), "");
        return NativeKit::Value{};
    });
    SceneObject& bridge = Show("<Object name=\"Bridge\"><PavoSDK/><RemoteConfiguration/></Object>");
    FrameLoop::ReportPause(true);
    FrameLoop::ReportPause(false);
    // The test steps no frames before this check, so the kits can't have waited for an answer.
    // Taking the calls out leaves only those of appraise for the next check.
    EXPECT_EQ(std::exchange(calls, ""),
              "initQarn 77\ninitStatly 0 Brindle\nsetStatlyLog\ninitTT 0 Brindle 0\nonPause\nonResume\n");

    bool isBack = false;
    PavoSDK::appraise({&bridge, [&] { isBack = true; }});
    FrameLoop::Steps(2);
    EXPECT_EQ(calls, "toolAppraise com.brindle.store 0 Bridge AppraiseCompleteCallback\n");
    EXPECT_TRUE(isBack);
    EXPECT_EQ(Complaints(), "");
}

TEST(PavoSDK, CalculatesTheMd5OfTextsOfAllLengths)
{
    // MD5 adds at least one byte and an eight-byte length: 56 + 1 + 8 = 65, one more than a block
    // of 64 holds. A text of 64 bytes fills its block, so the padding needs a whole second one.
    const std::pair<std::string, const char*> digests[] = {
        {"", "d41d8cd98f00b204e9800998ecf8427e"},
        {"烬城", "5f6e8bebfa06694b7d2d91a3361fbaad"},
        {std::string(56, 'x'), "668a72d5ba17f08e62dabcafad6db14b"}, // just long enough that MD5 needs another block
        {std::string(64, 'x'), "c1bb4f81d892b2d57947682aeb252456"},
    };
    for (const auto& [text, digest] : digests) EXPECT_EQ(PavoSDK::GetMd5(text), digest);
}

TEST(RankManager, SendsRequestsToTheWebAndReadsTheAnswers)
{
    Server server;
    SetServices("ranking=\"" + server.address + "\"");
    SceneObject& owner = Show("<Object/>");
    std::string received;
    // Emptying the text keeps one answer from passing as the next. The callbacks write "no" for a
    // failure, because an empty text would look like no answer.
    const auto expectReceived = [&](const std::string& expected) {
        EXPECT_TRUE(StepUntil([&] { return !received.empty(); }));
        EXPECT_EQ(std::exchange(received, ""), expected);
    };
    const Callback<void(bool)> receiveName{&owner,
                                           [&](bool success) { received = success ? RankManager::UserName : "no"; }};
    const Callback<void(int)> receiveScore{&owner, [&](int score) { received = std::to_string(score); }};
    const Callback<void(bool, const ResponseQueryRank&)> receiveBoard{
        &owner, [&](bool success, const ResponseQueryRank& board) {
            received = success ? std::to_string(board.recordid) : "no";
            for (const RankData& line : board.recordarray)
                received += " " + std::to_string(line.rank) + line.username + line.recordvalue;
        }};

    server.SetAnswer(R"({"errno":0,"errstr":"SUCCESS","info":"Ana"})");
    RankManager::GetUserName(receiveName);
    expectReceived("Ana");
    RankManager::ModifyUserName("Bo & Co", receiveName);
    // The server still answers "Ana", so the new name comes from the request and not from the
    // answer.
    expectReceived("Bo & Co");
    server.SetAnswer(R"({"errno":3,"errstr":"TAKEN","info":"1200"})");
    RankManager::ModifyUserName("Ana", receiveName);
    expectReceived("no");
    RankManager::QueryBestRecord(2, true, receiveScore);
    // The answer still says TAKEN, yet the score is read from its info.
    expectReceived("1200");
    server.SetAnswer(R"({"errstr":"SUCCESS","info":{"recordid":2,"recordarray":[
        {"rank":1,"username":"Ana","recordvalue":"9"},{"rank":2,"username":"Bo","recordvalue":8},7]}})");
    RankManager::QueryRank(2, false, receiveBoard, 10, 0);
    // The record id comes first, then rank, name and value of each line. The value 8 is read as
    // text, and the entry 7, which is no object, becomes a line with rank 0 and empty texts.
    expectReceived("2 1Ana9 2Bo8 0");
    server.SetAnswer("nothing");
    RankManager::QueryRank(2, true, receiveBoard, 10, 0);
    expectReceived("no");
    // The flag picks the daily address, and its absence the other. The two requests for boards
    // carry no idfa.
    EXPECT_EQ(server.TakeRequests(), "GET /api/rank/checkuser?gameid=77&idfa=me\n"
                                     "GET /api/rank/username?gameid=77&idfa=me&newname=Bo%20%26%20Co\n"
                                     "GET /api/rank/username?gameid=77&idfa=me&newname=Ana\n"
                                     "GET /api/rank/queryselfdailyrecord?gameid=77&idfa=me&recordid=2\n"
                                     "GET /api/rank/queryrecord?gameid=77&recordid=2&orderby=0&count=10\n"
                                     "GET /api/rank/querydailyrecord?gameid=77&recordid=2&orderby=0&count=10\n");
}
