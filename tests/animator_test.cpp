// Tests when an animator's states begin, report their events and end. All fights rely on this order.
#include "engine/animator.h"

#include "engine/game_time.h"
#include "engine/template.h"
#include "engine/timeline.h"
#include "show.h"

namespace {
std::string reported; // such as "+Attack AttackHit(Attack3) -Attack ": a state begins, reports an event, and ends

// One recorder listens to all states of the controller, and it writes to the same string as the
// recorder of events, so the text shows the order of both.
class StateRecorder : public AnimatorStateListener {
    CLASS(StateRecorder, AnimatorStateListener)
    void OnStateEnter(Animator&, const AnimatorStateInfo& state, int) override { reported += "+" + state.name + " "; }
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state, int) override
    {
        reported += "-" + state.name + " ";
        // The name is taken out before Play() is called, so the state is played once and the
        // following exit doesn't play it again.
        if (!next.empty()) animator.Play(std::exchange(next, {}));
    }
    static inline std::string next; // a state that the next OnStateExit() plays
};
DEFINE_CLASS(StateRecorder)

class AnimationEventRecorder : public Behaviour, public AnimationEventReceiver {
    CLASS(AnimationEventRecorder, Behaviour)
    void OnAnimationEvent(const AnimationEvent& event) override
    {
        reported += event.name + "(" + event.state.name + std::to_string(event.parameter) + ") ";
        // This starts another state from within an event, while the clip that reported it is still
        // running.
        if (!next.empty()) object().Get<Animator>()->Play(std::exchange(next, {}));
    }
    static inline std::string next;
};
DEFINE_CLASS(AnimationEventRecorder)

class AnimatorStates : public testing::Test {
protected:
    AnimatorStates()
    {
        std::vector<std::string> problems;
        // Attack hits after 0.4 of its 1 second. Skill plays its clip at double speed, so it lasts
        // 0.5 seconds and hits at its very end. Idle loops and can switch to Look, and Retire
        // doesn't return. Stab belongs to no state and serves as a replacement for another clip.
        auto* controller = dynamic_cast<AnimatorController*>(ReadAsset(R"(
            <AnimatorController>
                <parameters name="SpeedScale" number="1"/><parameters name="Attack" kind="Trigger"/>
                <parameters name="IdleIndex" kind="Int"/>
                <states name="Idle" loop="true" variantParameter="IdleIndex" variants="Look"/>
                <states name="Attack"/><states name="Skill" speed="2"/>
                <states name="Retire" returns="false"/>
                <clips name="Idle" length="1"><events name="Breath" time="0.5"/></clips>
                <clips name="Look" length="2"/>
                <clips name="Attack" length="1"><events name="AttackHit" time="0.4" parameter="3"/></clips>
                <clips name="Stab" length="0.5"/>
                <clips name="Skill" length="1"><events name="SkillHit" time="1"/></clips>
                <clips name="Retire" length="1"/>
            </AnimatorController>)",
                                                                       "Test.xml", problems));
        EXPECT_EQ(problems, std::vector<std::string>());
        for (auto& state : controller->states) state.listener = &listener;
        body.Add<LocalClock>();
        body.Add<Timeline>();
        body.Add<AnimationEventRecorder>();
        body.SetActive(false);
        // The body is inactive while the controller is set, so the animator first becomes active
        // with all its states in place.
        animator.controller = controller;
        body.SetActive(true);
        // The string is shared by all tests, so what an earlier one has left must go.
        reported.clear();
    }

    // Returns what is reported in the next `tenths` tenths of a second.
    std::string ReportedIn(int tenths)
    {
        // Whatever was reported since the last call is dropped, so the result covers these frames
        // alone.
        reported.clear();
        FrameLoop::Steps(tenths, 0.1f);
        return reported;
    }

    StateRecorder& listener = CreateAsset<StateRecorder>();
    SceneObject& body = SceneObject::Create("Body");
    // Members are initialized in the order of their declaration, so the body must stand above the
    // animator. The comma operator deactivates the body before the animator is added.
    Animator& animator = (body.SetActive(false), body.Add<Animator>());
};
}

TEST_F(AnimatorStates, ReportTheirHitAndEndAndReturnToIdle)
{
    EXPECT_EQ(ReportedIn(1), "+Idle ");
    EXPECT_TRUE(animator.Play("Attack"));
    EXPECT_EQ(reported, "+Idle ") << "Play() must not report anything before the next frame";
    EXPECT_TRUE(animator.CurrentState().IsName("Attack"));
    // The hit comes at 0.4 seconds and the end at 1. The remaining 0.2 seconds of Idle don't reach
    // its Breath at 0.5.
    EXPECT_EQ(ReportedIn(12), "+Attack AttackHit(Attack3) -Attack +Idle ");
    EXPECT_FALSE(animator.Play("Dance"));
    EXPECT_TRUE(animator.CurrentState().IsName("Idle"));
}

TEST_F(AnimatorStates, ReportNoEndWhenTheyAreInterruptedOrRestarted)
{
    // Attack replaces Idle before the first frame, so Idle is never reported.
    animator.Play("Attack");
    EXPECT_EQ(ReportedIn(3), "+Attack ");
    animator.Play("Attack");
    // The new attack is at 0.3 seconds and hasn't hit yet. Without the restart it would be at 0.6,
    // past its hit.
    EXPECT_EQ(ReportedIn(3), "") << "the attack must have started over";
    animator.Play("Skill");
    animator.Play("Attack");
    EXPECT_EQ(ReportedIn(6), "AttackHit(Attack3) ") << "a state that is replaced within the frame must not be reported";
    animator.Play("Skill");
    EXPECT_EQ(ReportedIn(6), "+Skill SkillHit(Skill0) -Skill +Idle ")
        << "it must play twice as fast, and report a hit at the very end of the clip";
}

TEST_F(AnimatorStates, CanBePlayedByTheirOwnListeners)
{
    animator.Play("Attack");
    StateRecorder::next = "Attack";
    // The first attack ends after 10 of the 13 frames. The second is then at 0.3 seconds, just
    // before its hit.
    EXPECT_EQ(ReportedIn(13), "+Attack AttackHit(Attack3) -Attack +Attack ") << "there must be no Idle in between";
    AnimationEventRecorder::next = "Retire";
    // The hit follows within the first frames and starts Retire. Its clip ends well within the 2
    // seconds, but a state that doesn't return reports no end.
    EXPECT_EQ(ReportedIn(20), "AttackHit(Attack3) +Retire ");
    EXPECT_TRUE(animator.CurrentState().IsName("Retire")) << "Retire must not return to Idle";
    EXPECT_GT(animator.CurrentState().normalizedTime, 1);
}

TEST_F(AnimatorStates, FollowTheLocalClockAndTheSpeedScale)
{
    animator.Play("Attack");
    animator.SetFloat("SpeedScale", 2);
    // At double speed, 3 frames play 0.6 seconds of the clip.
    EXPECT_EQ(ReportedIn(3), "+Attack AttackHit(Attack3) ");
    body.Get<LocalClock>()->paused = true;
    EXPECT_EQ(ReportedIn(30), "");
    EXPECT_NEAR(animator.CurrentState().normalizedTime, 0.6f, 0.01f);
    body.Get<LocalClock>()->paused = false;
    // Half the local time and double the speed cancel out. From 0.6, three frames lead to 0.9 and
    // two more go past the end.
    body.Get<LocalClock>()->localTimeScale = 0.5f;
    EXPECT_EQ(ReportedIn(3), "");
    EXPECT_EQ(ReportedIn(2), "-Attack +Idle ");
}

TEST_F(AnimatorStates, LoopAndSwitchToVariants)
{
    // Breath comes at 0.5, 1.5 and 2.5 seconds. A new round of the loop is neither an end nor a
    // beginning, and the normalized time counts on to 2.6.
    EXPECT_EQ(ReportedIn(26), "+Idle Breath(Idle0) Breath(Idle0) Breath(Idle0) ");
    EXPECT_NEAR(animator.CurrentState().normalizedTime, 2.6f, 0.01f);
    animator.SetInt("IdleIndex", 1);
    FrameLoop::Steps(5, 0.1f);
    EXPECT_EQ(animator.CurrentState().length, 2);
    // The trigger starts the state of the same name without a call of Play().
    animator.SetTrigger("Attack");
    EXPECT_EQ(ReportedIn(1), "+Attack ");
}

TEST_F(AnimatorStates, LoopAtTheSameSpeedAfterDays)
{
    // This is 432,000 seconds in one step. A float of that size has gaps of about 0.03, so steps
    // of 0.01 would get lost if the time simply grew.
    FrameLoop::Step(5 * 86400);
    FrameLoop::Step(0.01f);
    const float before = animator.CurrentState().normalizedTime;
    FrameLoop::Steps(50, 0.01f);
    EXPECT_NEAR(animator.CurrentState().normalizedTime - before, 0.5f, 0.001f);
}

TEST_F(AnimatorStates, PlayOverriddenClips)
{
    animator.overrides = {{"Attack", "Stab"}};
    for (const auto& [state, clip] : animator.Clips()) EXPECT_EQ(clip->name, state == "Attack" ? "Stab" : state);
    animator.Play("Attack");
    // Stab lasts 0.5 seconds and has no event, so the attack ends early and without a hit.
    EXPECT_EQ(ReportedIn(6), "+Attack -Attack +Idle ");
}
