// A game that changes, makes and disposes things every frame is killed at random moments. After each
// restart every record must be whole and not older than the last finished frame, and what one frame wrote to
// several files must be there together. A score to which the ranking service has answered must be kept.
// tests/torture runs the same for longer. The others do so with the whole game: while videos pay and saves come from
// the cloud, and while somebody buys what lights Lantern Street.
#include "account/asset.h"
#include "account/storages.h"
#include "common/platform_services.h"
#include "data/tables.h"
#include "engine/game_time.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/save_package.h"
#include "loaded_tables.h"
#include "services/desktop_kits.h"
#include "services/pavo_sdk.h"
#include "services/platform_manager.h"
#include "services/rank_data_controller.h"
#include "services/ranking_service.h"
#include "shop/product.h"
#include "started_game.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <gtest/gtest.h>
#include <new>
#include <random>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
constexpr int things = 60;

class CoalTable;

class CoalReference : public InstanceReference {};

class CoalSnapshot : public InstanceSnapshot {
public:
    int idx = 0;
    int version = 0;
    std::vector<int> filling; // tells a half written record

    CoalSnapshot() = default;
    CoalSnapshot(const CoalReference& reference, int idx) : InstanceSnapshot(reference), idx(idx) {}
    FIELDS(_SID, MID, idx, version, filling, is_new, timestamp_created, timestamp_modified)

    void Fill() { filling.assign(version * 37 % 500, version); }
    bool isWhole() const
    {
        return filling.size() == static_cast<std::size_t>(version * 37 % 500) &&
               std::all_of(filling.begin(), filling.end(), [this](int value) { return value == version; });
    }

protected:
    std::string GetSID() const override { return std::to_string(idx); }
};

class Coal : public DisposableInstance<CoalSnapshot, CoalReference, CoalTable> {
public:
    using DisposableInstance::DisposableInstance;
    void OnDispose() override {}
};

class CoalTable : public DisposableDatabase<CoalTable, Coal, CoalSnapshot, CoalReference> {
    CLASS(CoalTable, Database)
    SchemeList ReadRows() override { return SchemeList("CoalTable", "<Root><Item/></Root>"); }
};
DEFINE_CLASS(CoalTable)

// What the killed games have done, in memory that outlives them. A thing's version grows with each
// change: it exists while the version is odd.
struct Witness {
    std::array<std::atomic<int>, things> finished, attempted;
    std::atomic<int> scoreAnswered, scoreSent; // to the ranking service, one higher each time
    std::atomic<int> losses, starts;
};

// What each frame pays and receives lies in several files.
const std::array<std::string, 3> purse = {"Default/Gold.txt", "Default/Item.txt", "Default/Achievement.txt"};

int CountOf(const std::string& file)
{
    return std::atoi(SavePackage::Load(file, "count").value_or("0").c_str());
}

// What the ranking service has of this device.
int KeptScore()
{
    using Key = RankDataParamCode;
    RankingService service("ranking.db");
    const auto answer = service.Answer({RankDataOperationCode::QUERY_USERNAME | RankDataOperationCode::QUERY_RANK_DATA,
                                        {{Key::GAME_ID, RankingService::GameId()},
                                         {Key::UNICODE, PavoSDK::GetUnicode()},
                                         {Key::RECORD_ID, std::string("Power")}}});
    auto board = ReadJsonObject(CommonExtension::GetStringData(answer->values, Key::RECORD_VALUE));
    return std::atoi((*board)[CommonExtension::GetStringData(answer->values, Key::USERNAME)].c_str());
}

void SendNextScore(Witness& witness)
{
    if (!RankDataController::_instance->isIdle()) return;
    const int score = ++witness.scoreSent;
    RankDataController::SendRankRequest(
        RankDataOperationCode::SET_RANK_DATA,
        {{RankDataParamCode::RECORD_ID, std::string("Power")}, {RankDataParamCode::RECORD_VALUE, score}},
        {RankDataController::_instance.Get(),
         [&witness, score](int, const RealtimeValues&) { witness.scoreAnswered = score; }});
}

void CheckAfterRestart(Witness& witness)
{
    if (const int score = KeptScore(); score < witness.scoreAnswered || score > witness.scoreSent) {
        std::printf("the ranking has %d, was left at %d to %d\n", score, witness.scoreAnswered.load(),
                    witness.scoreSent.load());
        ++witness.losses;
    }
    for (const std::string& file : purse)
        if (CountOf(file) != CountOf(purse[0])) {
            std::printf("torn: %d in %s, %d in %s\n", CountOf(purse[0]), purse[0].c_str(), CountOf(file), file.c_str());
            ++witness.losses;
        }
    for (int idx = 0; idx < things; ++idx) {
        const int finished = witness.finished[idx], attempted = witness.attempted[idx];
        const Coal* coal = CoalTable::i->FindInstance([&](const Coal& coal) { return coal.snapshot->idx == idx; });
        const int version = coal ? coal->snapshot->version : attempted & ~1;
        const bool isKept = version >= finished && version <= attempted && (!coal || coal->snapshot->isWhole());
        if (!isKept) {
            std::printf("lost: %d has version %d, was left at %d to %d\n", idx, version, finished, attempted);
            ++witness.losses;
        }
        witness.finished[idx] = witness.attempted[idx] = version;
    }
    ++witness.starts;
}

void ChangeSomething(Witness& witness, std::minstd_rand& random)
{
    for (int change = 0; change < 20; ++change) {
        const int idx = random() % things;
        Coal* coal = CoalTable::i->FindInstance([&](const Coal& coal) { return coal.snapshot->idx == idx; });
        if (coal && random() % 8 == 0) {
            ++witness.attempted[idx];
            coal->Dispose();
            continue;
        }
        if (!coal) {
            CoalReference* reference = CoalTable::i->FindFirstReference();
            coal = &CreateInstance<Coal>(reference, std::make_shared<CoalSnapshot>(*reference, idx));
        }
        witness.attempted[idx] += witness.attempted[idx] % 2 == 0 ? 1 : 2;
        coal->snapshot->version = witness.attempted[idx];
        coal->snapshot->Fill();
        coal->SetDirty();
    }
}

[[noreturn]] void Play(Witness& witness, unsigned seed)
{
    prctl(PR_SET_PDEATHSIG, SIGKILL); // never outlives the test
    std::minstd_rand random(seed);
    InstallTables({&CreateAsset<CoalTable>()});
    DesktopKits::Provide();
    CheckAfterRestart(witness);
    SceneObject::Create("Ranking").Add<RankDataController>();
    for (;;) {
        SendNextScore(witness);
        ChangeSomething(witness, random);
        const std::string count = std::to_string(CountOf(purse[0]) + 1);
        for (const std::string& file : purse) SavePackage::Save(file, "count", count);
        FrameLoop::Step(0.02f);
        for (int idx = 0; idx < things; ++idx) witness.finished[idx] = witness.attempted[idx].load();
    }
}

// What the videos have paid, each one gem and one mark in the account, and the copy in the cloud.
struct Purse {
    std::atomic<int> finished, attempted, inCloud, onTheWayToCloud;
    std::atomic<bool> isLoading;
    std::atomic<int> losses, starts;
};

void CheckPurse(Purse& purse)
{
    const int paid = Account::i->intData.Get("videos");
    const Asset& owned = *AssetExtension::ToAssetEntity(Asset::gems);
    const auto gems = owned.currentAmount() - owned.reference->seed;
    const bool isKept = paid >= purse.finished && paid <= purse.attempted;
    const bool isLoaded = purse.isLoading && (paid == purse.inCloud || paid == purse.onTheWayToCloud);
    if (gems != paid || !(isKept || isLoaded)) {
        std::printf("lost: %d videos and %d gems; %d to %d were paid, %d were in the cloud\n", paid,
                    static_cast<int>(gems), purse.finished.load(), purse.attempted.load(), purse.inCloud.load());
        ++purse.losses;
    }
    purse.finished = purse.attempted = paid;
    purse.isLoading = false;
    ++purse.starts;
}

void Watch(Purse& purse)
{
    ++purse.attempted;
    PlatformServices::ShowVideo(
        {.placement = "Test", .onWatched = {Account::i, [] {
                                                AssetExtension::ToAssetEntity(Asset::gems)->Add(1);
                                                Account::i->intData.Set("videos",
                                                                        Account::i->intData.Get("videos") + 1);
                                            }}});
    FrameLoop::Steps(3);
    FrameLoop::Step(9); // the whole video
    FrameLoop::Steps(2);
    purse.finished = purse.attempted.load();
}

[[noreturn]] void PlayWithServices(Purse& purse)
{
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    for (;;) {
        StartGame();
        FrameLoop::Steps(2);
        if (!PlatformManager::LoginCheck()) {
            PlatformManager::i->OnLoginRequest(Platform::GameServices, {});
            FrameLoop::Steps(3);
            continue;
        }
        EnterTheLobby();
        Account::i->SetTutorialComplete();
        FrameLoop::Steps(2);
        CheckPurse(purse);
        for (int video = 0; video < 3; ++video) Watch(purse);
        purse.onTheWayToCloud = purse.finished.load();
        PlatformManager::i->OnCloudSaveRequest({});
        FrameLoop::Steps(4);
        purse.inCloud = purse.finished.load();
        Watch(purse);
        purse.isLoading = true;
        PlatformManager::i->SaveFilePath = Application::DataFolder() + "/SaveData.zip";
        PlatformManager::i->OnCloudLoadRequest({});
        FrameLoop::Steps(4);
    }
}

// How many chests of gold a player has bought. Each costs 1,000 diamonds and brings 100 drops of oil; the first, the
// third and the seventh light a lantern.
struct Shopping {
    std::atomic<int> finished, attempted, losses, starts;
    static constexpr int longest = 9, diamonds = 100'000;
};

std::string TextOf(int purchases, std::int64_t diamonds, std::int64_t gold, int lanterns, std::int64_t leather,
                   std::int64_t iron, int places)
{
    return FormatText("{0} chests, {1} diamonds, {2} gold, {3} lanterns, {4} leather, {5} iron, {6} places", purchases,
                      diamonds, gold, lanterns, leather, iron, places);
}

void CheckShopping(Shopping& shopping)
{
    const auto asset = [](const char* model) -> Asset& { return *AssetExtension::ToAssetEntity(model); };
    const int bought = Account::i->vipExp() / 100, lanterns = (bought >= 1) + (bought >= 3) + (bought >= 7);
    if (bought == 0) {
        asset(Asset::gems).Set(Shopping::diamonds);
        asset(Asset::gold).Set(0);
        FrameLoop::Steps(2);
    }
    const Product& chest =
        *ProductTable::i->FindInstance([](const Product& each) { return each.MID() == "GoldChest"; });
    const std::string owned =
        TextOf(chest.purchaseCount(), asset(Asset::gems).currentAmount(), asset(Asset::gold).currentAmount(),
               Account::i->vipLevel() - 1, asset("Material_Leather").currentAmount(),
               asset("Material_Iron").currentAmount(), Storage::bag.bonus());
    const std::string due = TextOf(bought, Shopping::diamonds - 1000 * bought, bought ? 6000 * (bought + 1) : 0,
                                   lanterns, lanterns > 0 ? 40 : 0, lanterns > 1 ? 40 : 0, lanterns > 1 ? 5 : 0);
    if (owned != due || bought < shopping.finished || bought > shopping.attempted) {
        std::printf("torn: %s instead of %s, %d to %d were bought\n", owned.c_str(), due.c_str(),
                    shopping.finished.load(), shopping.attempted.load());
        ++shopping.losses;
    }
    shopping.finished = shopping.attempted = bought;
    ++shopping.starts;
}

[[noreturn]] void Shop(Shopping& shopping)
{
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    StartGame();
    EnterTheLobby();
    Account::i->SetTutorialComplete();
    FrameLoop::Steps(2);
    CheckShopping(shopping);
    Product& chest = *ProductTable::i->FindInstance([](const Product& each) { return each.MID() == "GoldChest"; });
    for (;;) {
        if (shopping.finished < Shopping::longest) {
            ++shopping.attempted;
            chest.RequestPurchase(1, false);
        }
        FrameLoop::Step(0.02f);
        shopping.finished = shopping.attempted.load();
    }
}

// A game that says at once what went wrong: nothing is left of it to say so later.
template <class Play>
pid_t Start(Play play)
{
    std::fflush(stdout);
    const pid_t game = fork();
    if (game == 0) {
        std::setbuf(stdout, nullptr);
        Log::showsNotes = false;
        play();
    }
    return game;
}

void Kill(pid_t game)
{
    ASSERT_EQ(kill(game, SIGKILL), 0);
    int status = 0;
    waitpid(game, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "the game ended by itself";
}

// Kills as many games at any moment after they have started and looked at what is there.
template <class Witnessed>
void KillPlaying(void (*play)(Witnessed&), int rounds, int microseconds, void (*prepare)(Witnessed&, int round))
{
    void* shared = mmap(nullptr, sizeof(Witnessed), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    Witnessed& witnessed = *new (shared) Witnessed{};
    std::minstd_rand random(std::getenv("TORTURE_ROUNDS") ? std::random_device()() : 1);
    for (int round = 0; round < rounds; ++round) {
        prepare(witnessed, round);
        const int before = witnessed.starts;
        const pid_t game = Start([&] { play(witnessed); });
        while (witnessed.starts == before) {
            ASSERT_EQ(waitpid(game, nullptr, WNOHANG), 0) << "the game ended by itself";
            usleep(100);
        }
        usleep(random() % microseconds);
        ASSERT_NO_FATAL_FAILURE(Kill(game));
    }
    std::printf("%d kills, %d restarts checked, %d losses\n", rounds, witnessed.starts.load(), witnessed.losses.load());
    EXPECT_EQ(witnessed.losses, 0);
}

int RoundsWithTheGame(int usual)
{
    const char* asked = std::getenv("TORTURE_ROUNDS");
    return asked ? std::atoi(asked) / 10 : usual;
}
}

TEST(Torture, KillsAtRandomMomentsLoseNothing)
{
    void* shared = mmap(nullptr, sizeof(Witness), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    Witness& witness = *new (shared) Witness{};
    const char* asked = std::getenv("TORTURE_ROUNDS");
    const int rounds = asked ? std::atoi(asked) : 100;
    std::minstd_rand random(asked ? std::random_device()() : 1);

    int kills = 0;
    for (int round = 0; round < rounds; ++round) {
        // Now and then a new player, so that some are killed while their files are made.
        if (round % 20 == 0) {
            ASSERT_TRUE(SavePackage::DeleteFolder("Default"));
            for (int idx = 0; idx < things; ++idx) witness.finished[idx] = witness.attempted[idx] = 0;
        }
        const int before = witness.starts, answered = witness.scoreAnswered;
        const pid_t game = Start([&] { Play(witness, round); });
        // Every second one may at least finish loading, however slow the machine.
        while (round % 2 == 0 && witness.starts == before) {
            ASSERT_EQ(waitpid(game, nullptr, WNOHANG), 0) << "the game ended by itself";
            usleep(100);
        }
        // An answer takes a few frames, however long they are: some live until they have one.
        for (const Stopwatch since; round % 10 == 0 && witness.scoreAnswered == answered;) {
            ASSERT_LT(since.Milliseconds(), 20'000) << "no score is answered";
            usleep(100);
        }
        usleep(random() % 30000);
        ASSERT_NO_FATAL_FAILURE(Kill(game));
        ++kills;
    }
    std::printf("%d kills, %d restarts checked, %d losses\n", kills, witness.starts.load(), witness.losses.load());
    EXPECT_GE(witness.starts, rounds / 2);
    EXPECT_GT(witness.scoreAnswered, 0);
    EXPECT_EQ(witness.losses, 0);
}

TEST(Torture, KillsDuringVideosAndCloudLoadsNeitherLoseNorPayTwice)
{
    KillPlaying<Purse>(&PlayWithServices, RoundsWithTheGame(6), 1'000'000, [](Purse&, int) {});
}

TEST(Torture, KillsWhileBuyingLeaveTheGoodsWithTheirOilOrNeither)
{
    KillPlaying<Shopping>(&Shop, RoundsWithTheGame(6), 100'000, [](Shopping& shopping, int round) {
        if (round % 3) return;
        ASSERT_TRUE(SavePackage::DeleteFolder("Default")); // a new player
        shopping.finished = shopping.attempted = 0;
    });
}
