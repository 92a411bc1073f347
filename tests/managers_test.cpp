// Tests all managers together, frame by frame: something is bought shortly before midnight, and the game runs on into
// the next days.
#include "common/clock.h"
#include "common/object_pool.h"
#include "common/particle.h"
#include "common/power_settings.h"
#include "common/time_controller.h"
#include "core/job.h"
#include "core/mask_state.h"
#include "diary.h"
#include "engine/preferences.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "show.h"

namespace {
using Key = TimeCtrlKey;

// Refuses purchases when its gold doesn't suffice.
struct Purse : Object, ITriggerEventListener {
    int gold = 5;
    bool CanPay() { return gold >= 3; }
    void Pay() { gold -= 3; }

    Purse()
    {
        Listen("ProductPurchaseRequest", {.condition = Bind<&Purse::CanPay>(this), .confirm = Bind<&Purse::Pay>(this)});
    }
};

struct Shop : Object, ITriggerEventListener {
    // Shows two particles in random places.
    void Sell()
    {
        for (int i = 0; i < 2; ++i) ObjectPool::Spawn("Spark", {Random::Range(-5.0f, 5.0f), 0, 0}, Quaternion());
        Trigger::i->Report("ProductPurchaseDone");
    }
    void Refuse() { diary += "refused "; }
    void Thank() { diary += "sold "; }
    void TellDate() { diary += "new day "; }

    Shop()
    {
        Listen("ProductPurchaseRequest", {.confirm = Bind<&Shop::Sell>(this), .abort = Bind<&Shop::Refuse>(this)});
        Listen("ProductPurchaseDone", {.confirm = Bind<&Shop::Thank>(this)});
        Listen("DateChange", {.confirm = Bind<&Shop::TellDate>(this)});
    }
};

void StartManagers()
{
    for (const char* name : {"Trigger", "Job", "CLOCK", "DATE", "TimeController"})
        Clone(*Resources::Template(std::string("Managers/") + name));
}

Coroutine Prepare(const SceneObject* spark)
{
    ObjectPool::CreatePoolItem(*spark, 2, 999, ObjectPool::Category::PARTICLES);
    diary += "prepared ";
    co_return;
}
}

TEST(Managers, HandleAPurchaseMidnightAndARestart)
{
    WallClock::Set(WallClock::ToTicks({2026, 2, 14, 23, 59, 57, 0, 0}));
    Stopwatch::testMilliseconds = 0;
    Random::Seed(7);
    StartManagers();
    std::vector<std::string> problems;
    const auto spark = ReadTemplate("<Object name='Spark'><Particle lifetime='1'/></Object>", "test", problems);

    // The job queue installs settings and pools. It waits until the mask covers the screen, which takes two frames.
    MaskState::Open = [](const std::string& name) -> Object* { return &SceneObject::Create(name); };
    auto* settings = dynamic_cast<WorldSettings*>(Resources::LoadAsset("Settings/PowerSettings"));
    Job::i->Enqueue(WorldSettings::Install({settings}));
    Job::i->Enqueue(Prepare(spark.get()));
    Job::i->Run("UILoadingMask");
    FrameLoop::Steps(2, 0.25f);
    EXPECT_FALSE(PowerSettings::i);
    MaskState::isEntered = true;
    FrameLoop::Step(0.25f);
    EXPECT_TRUE(PowerSettings::i && Job::i->isComplete);
    EXPECT_EQ(TakeDiary(), "prepared ");

    // The gold is enough for one purchase. The second is refused.
    Purse purse;
    Shop shop;
    Trigger::Register(purse);
    Trigger::Register(shop);
    Trigger::i->Report("ProductPurchaseRequest");
    Trigger::i->Report("ProductPurchaseRequest");
    EXPECT_EQ(TakeDiary(), "sold refused ");
    EXPECT_EQ(purse.gold, 2);

    // The particles live for one second of battle time, which stands still during a pause.
    EXPECT_EQ(ObjectPool::GetActiveCloneCount("Spark"), 2);
    CLOCK::i->globalClock->paused = true;
    FrameLoop::Steps(4, 0.25f);
    EXPECT_EQ(ObjectPool::GetActiveCloneCount("Spark"), 2);
    CLOCK::i->globalClock->paused = false;
    FrameLoop::Steps(5, 0.25f);
    EXPECT_EQ(ObjectPool::GetActiveCloneCount("Spark"), 0);
    EXPECT_EQ(TakeDiary(), "new day ");

    // Countdowns continue while the game is closed or paused. Counters are refilled at midnight, here during a pause.
    TimeController::GetIntDailyRefresh(Key::FreeGem).Set(0);
    TimeController::StartCountdown(Key::NickNameCd); // 24 hours
    FrameLoop::ReportQuit();
    Destroy(TimeController::instance->object());
    FrameLoop::Step(0);
    Preferences::Load();
    WallClock::Advance(23 * 3600);
    Clone(*Resources::Template("Managers/TimeController"));
    EXPECT_EQ(TimeController::GetIntDailyRefresh(Key::FreeGem).Value(), 0) << "must not refill before midnight";
    EXPECT_EQ(TimeController::GetCountdown(Key::NickNameCd).Value(), 3600);
    FrameLoop::ReportPause(true);
    WallClock::Advance(3600);
    FrameLoop::ReportPause(false);
    EXPECT_GT(TimeController::GetIntDailyRefresh(Key::FreeGem).Value(), 0);
    EXPECT_EQ(TimeController::GetCountdown(Key::NickNameCd).Value(), 0);
}
