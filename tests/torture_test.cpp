// Kills the game at random moments and checks its saves after each restart. The first test changes, creates and
// disposes objects in every frame. Each record must be complete and not older than the last finished frame, and what a
// frame saved in several files must match. The ranking must have every score whose arrival it has confirmed.
//
// The other tests kill the whole game: while it pays for videos and loads saves from the cloud, and while the player
// buys gold chests, which raise the VIP level. tests/torture runs all of them for longer.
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
constexpr int coals = 60; // the number of objects that the game creates, changes and disposes

class CoalTable;

class CoalReference : public InstanceReference {};

class CoalSnapshot : public InstanceSnapshot {
public:
    int idx = 0;
    int version = 0;
    std::vector<int> filling; // derived from the version, so that half written records are noticed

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

// What the killed games have done, in memory that outlives them. The version of a coal grows with each change, and is
// odd while the coal exists.
struct Witness {
    std::array<std::atomic<int>, coals> finished, attempted;
    std::atomic<int> scoreConfirmed, scoreSent; // the latest scores; each new score is one higher
    std::atomic<int> losses, starts;
};

// Each frame saves the same count in all of these files.
const std::array<std::string, 3> countFiles = {"Default/Gold.txt", "Default/Item.txt", "Default/Achievement.txt"};

int CountOf(const std::string& file)
{
    return std::atoi(SavePackage::Load(file, "count").value_or("0").c_str());
}

// Returns the score that the ranking service has stored for this device.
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
         [&witness, score](int, const RealtimeValues&) { witness.scoreConfirmed = score; }});
}

void CheckAfterRestart(Witness& witness)
{
    if (const int score = KeptScore(); score < witness.scoreConfirmed || score > witness.scoreSent) {
        std::printf("the ranking has the score %d instead of %d to %d\n", score, witness.scoreConfirmed.load(),
                    witness.scoreSent.load());
        ++witness.losses;
    }
    for (const std::string& file : countFiles)
        if (CountOf(file) != CountOf(countFiles[0])) {
            std::printf("saved incompletely: %d in %s, but %d in %s\n", CountOf(countFiles[0]), countFiles[0].c_str(),
                        CountOf(file), file.c_str());
            ++witness.losses;
        }
    for (int idx = 0; idx < coals; ++idx) {
        const int finished = witness.finished[idx], attempted = witness.attempted[idx];
        const Coal* coal = CoalTable::i->FindInstance([&](const Coal& coal) { return coal.snapshot->idx == idx; });
        const int version = coal ? coal->snapshot->version : attempted & ~1;
        const bool isKept = version >= finished && version <= attempted && (!coal || coal->snapshot->isWhole());
        if (!isKept) {
            std::printf("lost: coal %d has version %d instead of %d to %d\n", idx, version, finished, attempted);
            ++witness.losses;
        }
        witness.finished[idx] = witness.attempted[idx] = version;
    }
    ++witness.starts;
}

void ChangeSomething(Witness& witness, std::minstd_rand& random)
{
    for (int change = 0; change < 20; ++change) {
        const int idx = random() % coals;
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
        const std::string count = std::to_string(CountOf(countFiles[0]) + 1);
        for (const std::string& file : countFiles) SavePackage::Save(file, "count", count);
        FrameLoop::Step(0.02f);
        for (int idx = 0; idx < coals; ++idx) witness.finished[idx] = witness.attempted[idx].load();
    }
}

// Counts the videos that have paid, in memory that outlives the killed games. Each video pays a diamond and raises
// the count "videos" in the account. After a restart, that count must lie between `finished` and `attempted`,
// unless the game was loading a save from the cloud.
struct PaidVideos {
    std::atomic<int> finished, attempted;
    std::atomic<int> inCloud, onTheWayToCloud; // the count in the cloud's copy, and in the copy that is being saved
    std::atomic<bool> isLoading;
    std::atomic<int> losses, starts;
};

void CheckPaidVideos(PaidVideos& videos)
{
    const int paid = Account::i->intData.Get("videos");
    const Asset& owned = *AssetExtension::ToAssetEntity(Asset::gems);
    const auto gems = owned.currentAmount() - owned.reference->seed;
    const bool isKept = paid >= videos.finished && paid <= videos.attempted;
    const bool isLoaded = videos.isLoading && (paid == videos.inCloud || paid == videos.onTheWayToCloud);
    if (gems != paid || !(isKept || isLoaded)) {
        std::printf("lost: %d videos and %d diamonds instead of %d to %d, or %d from the cloud\n", paid,
                    static_cast<int>(gems), videos.finished.load(), videos.attempted.load(), videos.inCloud.load());
        ++videos.losses;
    }
    videos.finished = videos.attempted = paid;
    videos.isLoading = false;
    ++videos.starts;
}

void Watch(PaidVideos& videos)
{
    ++videos.attempted;
    PlatformServices::ShowVideo(
        {.placement = "Test", .onWatched = {Account::i, [] {
                                                AssetExtension::ToAssetEntity(Asset::gems)->Add(1);
                                                Account::i->intData.Set("videos",
                                                                        Account::i->intData.Get("videos") + 1);
                                            }}});
    FrameLoop::Steps(3);
    FrameLoop::Step(9); // the whole video
    FrameLoop::Steps(2);
    videos.finished = videos.attempted.load();
}

[[noreturn]] void PlayWithServices(PaidVideos& videos)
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
        CheckPaidVideos(videos);
        for (int video = 0; video < 3; ++video) Watch(videos);
        videos.onTheWayToCloud = videos.finished.load();
        PlatformManager::i->OnCloudSaveRequest({});
        FrameLoop::Steps(4);
        videos.inCloud = videos.finished.load();
        Watch(videos);
        videos.isLoading = true;
        PlatformManager::i->SaveFilePath = Application::DataFolder() + "/SaveData.zip";
        PlatformManager::i->LastCopy();
        PlatformManager::i->OnCloudLoadRequest({});
        FrameLoop::Steps(4);
    }
}

// Counts the gold chests that the player has bought, in memory that outlives the killed games. Each chest costs 1,000
// diamonds and brings 100 VIP experience. The first, third and seventh chest each raise the VIP level by one, which the
// player sees as a new lantern.
struct Shopping {
    std::atomic<int> finished, attempted, losses, starts;
    static constexpr int maxPurchases = 9, diamonds = 100'000; // for each new player
};

std::string TextOf(int purchases, std::int64_t diamonds, std::int64_t gold, int lanterns, std::int64_t leather,
                   std::int64_t iron, int places)
{
    return FormatText("{0} chests, {1} diamonds, {2} gold, {3} lanterns, {4} leather, {5} iron, {6} bonus slots",
                      purchases, diamonds, gold, lanterns, leather, iron, places);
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
    const std::string expected = TextOf(bought, Shopping::diamonds - 1000 * bought, bought ? 6000 * (bought + 1) : 0,
                                        lanterns, lanterns > 0 ? 40 : 0, lanterns > 1 ? 40 : 0, lanterns > 1 ? 5 : 0);
    if (owned != expected || bought < shopping.finished || bought > shopping.attempted) {
        std::printf("saved incompletely: %s instead of %s, %d to %d were bought\n", owned.c_str(), expected.c_str(),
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
        if (shopping.finished < Shopping::maxPurchases) {
            ++shopping.attempted;
            chest.RequestPurchase(1, false);
        }
        FrameLoop::Step(0.02f);
        shopping.finished = shopping.attempted.load();
    }
}

// Starts a game in a process of its own. It prints without a buffer, which would be lost with a killed process.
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

// Starts and kills `rounds` games. Each lives until it has checked its saves, and then up to `microseconds` longer.
template <class SharedCounts>
void KillPlaying(void (*play)(SharedCounts&), int rounds, int microseconds, void (*prepare)(SharedCounts&, int round))
{
    void* shared = mmap(nullptr, sizeof(SharedCounts), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    SharedCounts& counts = *new (shared) SharedCounts{};
    std::minstd_rand random(std::getenv("TORTURE_ROUNDS") ? std::random_device()() : 1);
    for (int round = 0; round < rounds; ++round) {
        prepare(counts, round);
        const int before = counts.starts;
        const pid_t game = Start([&] { play(counts); });
        while (counts.starts == before) {
            ASSERT_EQ(waitpid(game, nullptr, WNOHANG), 0) << "the game ended by itself";
            usleep(100);
        }
        usleep(random() % microseconds);
        ASSERT_NO_FATAL_FAILURE(Kill(game));
    }
    std::printf("%d kills, %d restarts checked, %d losses\n", rounds, counts.starts.load(), counts.losses.load());
    EXPECT_EQ(counts.losses, 0);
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
        // Every 20th round begins with a new player, so that some games are killed while they create their files.
        if (round % 20 == 0) {
            ASSERT_TRUE(SavePackage::DeleteFolder("Default"));
            for (int idx = 0; idx < coals; ++idx) witness.finished[idx] = witness.attempted[idx] = 0;
        }
        const int before = witness.starts, confirmed = witness.scoreConfirmed;
        const pid_t game = Start([&] { Play(witness, round); });
        // Every second game may finish loading, however slow the machine is.
        while (round % 2 == 0 && witness.starts == before) {
            ASSERT_EQ(waitpid(game, nullptr, WNOHANG), 0) << "the game ended by itself";
            usleep(100);
        }
        // Every tenth game may live until the ranking has confirmed a score, which takes a few frames.
        for (const Stopwatch since; round % 10 == 0 && witness.scoreConfirmed == confirmed;) {
            ASSERT_LT(since.Milliseconds(), 20'000) << "the ranking confirms no score";
            usleep(100);
        }
        usleep(random() % 30000);
        ASSERT_NO_FATAL_FAILURE(Kill(game));
        ++kills;
    }
    std::printf("%d kills, %d restarts checked, %d losses\n", kills, witness.starts.load(), witness.losses.load());
    EXPECT_GE(witness.starts, rounds / 2);
    EXPECT_GT(witness.scoreConfirmed, 0);
    EXPECT_EQ(witness.losses, 0);
}

TEST(Torture, KillsDuringVideosAndCloudLoadsLoseNothingAndPayNothingTwice)
{
    KillPlaying<PaidVideos>(&PlayWithServices, RoundsWithTheGame(6), 1'000'000, [](PaidVideos&, int) {});
}

TEST(Torture, KillsDuringPurchasesLeaveThemCompleteOrUndone)
{
    KillPlaying<Shopping>(&Shop, RoundsWithTheGame(6), 100'000, [](Shopping& shopping, int round) {
        if (round % 3) return;
        ASSERT_TRUE(SavePackage::DeleteFolder("Default")); // a new player
        shopping.finished = shopping.attempted = 0;
    });
}
