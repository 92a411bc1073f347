// Tests the battle clock, which reports each frame and sets the speed of battles, and the clock that reports new days.
#include "common/battle_settings.h"
#include "common/clock.h"
#include "diary.h"
#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "events/day_clock.h"
#include "events/events.h"

#include <cstdlib>
#include <gtest/gtest.h>

namespace {
// Stands for the ordinary components of the game. Its two words in the diary show whether the
// clock's events come before or after them.
class OtherBehaviour : public Behaviour {
    CLASS(OtherBehaviour, Behaviour)
    void OnUpdate() override { diary += "update "; }
    void OnLateUpdate() override { diary += "late "; }
};
DEFINE_CLASS(OtherBehaviour)

struct Listener : Object, ITriggerEventListener {
    explicit Listener(std::initializer_list<const char*> eventNames)
    {
        // The handler runs long after this loop, so it captures eventName by value. Only the
        // pointer is copied, so the names must outlive the listener, as string literals do.
        for (const char* eventName : eventNames)
            Listen(eventName, {.confirm = {this, [eventName] { diary += std::string(eventName) + " "; }}});
        Trigger::Register(*this);
    }
};

bool isInStage = false, isBoosted = false;

struct Clocks : testing::Test {
    SceneObject& managers = SceneObject::Create("Managers");

    void SetUp() override
    {
        managers.Add<OtherBehaviour>();
        managers.Add<Trigger>();
        managers.Add<CLOCK>();
        CLOCK::IsStageInPlay = [] { return isInStage; };
        CLOCK::IsBoostOn = [] { return isBoosted; };
    }
};
}

TEST_F(Clocks, ReportUpdateFirstAndLateUpdateLastEvenIfAListenerThrows)
{
    // Built without events and registered again once its handlers exist. It comes before the
    // listener that writes, so an exception that ended the report early could keep that one's
    // words out of the diary.
    Listener broken({});
    for (const char* eventName : {"LateUpdate", "Update"})
        broken.Listen(eventName, {.confirm = {&broken, [] { throw std::runtime_error("no ability in this slot"); }}});
    Trigger::Register(broken);
    Listener listener({"LateUpdate", "Update"});
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "Update update late LateUpdate Update update late LateUpdate ");
}

TEST_F(Clocks, BoostSlowMotionAndPauseAffectOnlyBattles)
{
    BattleSettings::i = &CreateAsset<BattleSettings>();
    CLOCK& clock = *CLOCK::i;
    FrameLoop::Step(0.5f);
    isBoosted = true;
    clock.stopEffectAgentCount.SetValue(1);
    clock.slowEffectAgentCount.SetValue(1);
    EXPECT_FLOAT_EQ(clock.deltaTime(), 0.5f); // outside battles, the boost and both counts have no effect

    isInStage = true;
    clock.slowEffectAgentCount.SetValue(0);
    EXPECT_EQ(clock.deltaTime(), 0);
    clock.stopEffectAgentCount.SetValue(0);
    EXPECT_FLOAT_EQ(clock.deltaTime(), 1);
    clock.slowEffectAgentCount.SetValue(1);
    // The slow effect replaces the boost instead of multiplying it: 0.3, not 2 * 0.3 = 0.6. Above,
    // the frame of 0.5 s gave 0.5 * 2 = 1 with the boost alone.
    EXPECT_FLOAT_EQ(clock.timeScale(), 0.3f);
    // When the job queue has finished, it sets the number of effects to 0. An older effect that ends
    // later must not cancel a newer one.
    const auto change = [&](int by) { clock.slowEffectAgentCount.SetValue(clock.slowEffectAgentCount.value() + by); };
    // The count goes from 1 to 0 and is then lowered once more by the effect that ends late. If it
    // stayed at -1, the next effect would only raise it to 0, and the battle would run at 2
    // instead of 0.3.
    clock.slowEffectAgentCount.SetValue(0);
    change(-1);
    EXPECT_FLOAT_EQ(clock.timeScale(), 2);
    change(1);
    EXPECT_FLOAT_EQ(clock.timeScale(), 0.3f);
    change(-1);

    isBoosted = false;
    Events::OnToggleBoostBattleSpeed.Report();
    EXPECT_FLOAT_EQ(clock.timeScale(), 1);
    isBoosted = true;
    Events::StageEnter.Report(nullptr);
    EXPECT_FLOAT_EQ(clock.timeScale(), 2);
}

TEST_F(Clocks, PassTheirSpeedOnToLocalClocksAndTimelines)
{
    SceneObject& figure = SceneObject::Create("Figure");
    Timeline& timeline = figure.Add<Timeline>();
    CLOCK::i->SetTimeScale(2);
    EXPECT_FLOAT_EQ(timeline.timeScale(), 2);
    LocalClock& clock = figure.Add<LocalClock>();
    clock.localTimeScale = 0.25f;
    // 2 * 0.25 = 0.5. The timeline was added before the local clock, so it must notice a clock
    // that joins its object later.
    EXPECT_FLOAT_EQ(timeline.timeScale(), 0.5f);
    CLOCK::i->globalClock->paused = true;
    EXPECT_EQ(timeline.timeScale(), 0);
}

TEST_F(Clocks, ReportEachNewDayOnce)
{
    WallClock::Set(WallClock::ToTicks({2031, 3, 7, 23, 59, 59, 0, 0}));
    managers.Add<DATE>();
    Listener listener({"DateChange"});
    FrameLoop::Step(0.5f);
    EXPECT_EQ(TakeDiary(), "update late ");
    WallClock::Advance(1);
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "update DateChange late update late ");
    // A day back counts as a new day, too. The second of the two frames must stay silent, so that
    // a change of date is reported once.
    WallClock::Advance(-86400);
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "update DateChange late update late ");
    setenv("TZ", "HST10", 1); // as if the computer had travelled to Hawaii, where it is still the day before
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "update DateChange late update late ");
}
