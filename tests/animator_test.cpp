// The rules on which every fight hangs: when an animator's states begin, tell their events and end.
#include "engine/animator.h"

#include "engine/game_time.h"
#include "engine/template.h"
#include "engine/timeline.h"
#include "show.h"

namespace {
std::string heard; // what listeners and receivers were told, in order

class Ear : public AnimatorStateListener {
    CLASS(Ear, AnimatorStateListener)
    void OnStateEnter(Animator&, const AnimatorStateInfo& state, int) override { heard += "+" + state.name + " "; }
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state, int) override
    {
        heard += "-" + state.name + " ";
        if (!next.empty()) animator.Play(std::exchange(next, {}));
    }
    static inline std::string next; // played from inside the next end
};
DEFINE_CLASS(Ear)

class Receiver : public Behaviour, public AnimationEventReceiver {
    CLASS(Receiver, Behaviour)
    void OnAnimationEvent(const AnimationEvent& event) override
    {
        heard += event.name + "(" + event.state.name + std::to_string(event.parameter) + ") ";
        if (!next.empty()) object().Get<Animator>()->Play(std::exchange(next, {}));
    }
    static inline std::string next;
};
DEFINE_CLASS(Receiver)

class AnimatorStates : public testing::Test {
protected:
    AnimatorStates()
    {
        std::vector<std::string> problems;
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
        body.Add<Receiver>();
        body.SetActive(false);
        animator.controller = controller;
        body.SetActive(true);
        heard.clear();
    }

    std::string Hear(int tenths)
    {
        heard.clear();
        FrameLoop::Steps(tenths, 0.1f);
        return heard;
    }

    Ear& listener = CreateAsset<Ear>();
    SceneObject& body = SceneObject::Create("Body");
    Animator& animator = (body.SetActive(false), body.Add<Animator>());
};
}

TEST_F(AnimatorStates, AOneShotTellsItsHitAndItsEndAndGoesBack)
{
    EXPECT_EQ(Hear(1), "+Idle ");
    EXPECT_TRUE(animator.Play("Attack"));
    EXPECT_EQ(heard, "+Idle ") << "nothing is told inside the call";
    EXPECT_TRUE(animator.CurrentState().IsName("Attack"));
    EXPECT_EQ(Hear(12), "+Attack AttackHit(Attack3) -Attack +Idle ");
    EXPECT_FALSE(animator.Play("Dance"));
    EXPECT_TRUE(animator.CurrentState().IsName("Idle"));
}

TEST_F(AnimatorStates, WhatIsCutOffOrPlayedAgainTellsNoEnd)
{
    animator.Play("Attack");
    EXPECT_EQ(Hear(3), "+Attack ");
    animator.Play("Attack");
    EXPECT_EQ(Hear(3), "") << "from its beginning";
    animator.Play("Skill");
    animator.Play("Attack");
    EXPECT_EQ(Hear(6), "AttackHit(Attack3) ") << "listeners never met the skill";
    animator.Play("Skill");
    EXPECT_EQ(Hear(6), "+Skill SkillHit(Skill0) -Skill +Idle ") << "twice as fast, and its hit at the very end";
}

TEST_F(AnimatorStates, WhoHearsOfItMayPlayTheNext)
{
    animator.Play("Attack");
    Ear::next = "Attack";
    EXPECT_EQ(Hear(13), "+Attack AttackHit(Attack3) -Attack +Attack ") << "no Idle between";
    Receiver::next = "Retire";
    EXPECT_EQ(Hear(20), "AttackHit(Attack3) +Retire ");
    EXPECT_TRUE(animator.CurrentState().IsName("Retire")) << "it stays";
    EXPECT_GT(animator.CurrentState().normalizedTime, 1);
}

TEST_F(AnimatorStates, FollowTheBodysClockAndItsSpeedScale)
{
    animator.Play("Attack");
    animator.SetFloat("SpeedScale", 2);
    EXPECT_EQ(Hear(3), "+Attack AttackHit(Attack3) ");
    body.Get<LocalClock>()->paused = true;
    EXPECT_EQ(Hear(30), "");
    EXPECT_NEAR(animator.CurrentState().normalizedTime, 0.6f, 0.01f);
    body.Get<LocalClock>()->paused = false;
    body.Get<LocalClock>()->localTimeScale = 0.5f;
    EXPECT_EQ(Hear(3), "");
    EXPECT_EQ(Hear(2), "-Attack +Idle ");
}

TEST_F(AnimatorStates, LoopsGoOnAndMayVary)
{
    EXPECT_EQ(Hear(26), "+Idle Breath(Idle0) Breath(Idle0) Breath(Idle0) ");
    EXPECT_NEAR(animator.CurrentState().normalizedTime, 2.6f, 0.01f);
    animator.SetInt("IdleIndex", 1);
    FrameLoop::Steps(5, 0.1f);
    EXPECT_EQ(animator.CurrentState().length, 2);
    animator.SetTrigger("Attack");
    EXPECT_EQ(Hear(1), "+Attack ");
}

TEST_F(AnimatorStates, LoopsKeepTheirPaceForDays)
{
    FrameLoop::Step(5 * 86400);
    FrameLoop::Step(0.01f);
    const float before = animator.CurrentState().normalizedTime;
    FrameLoop::Steps(50, 0.01f);
    EXPECT_NEAR(animator.CurrentState().normalizedTime - before, 0.5f, 0.001f);
}

TEST_F(AnimatorStates, BodiesPlayClipsOfTheirOwn)
{
    animator.overrides = {{"Attack", "Stab"}};
    for (const auto& [state, clip] : animator.Clips()) EXPECT_EQ(clip->name, state == "Attack" ? "Stab" : state);
    animator.Play("Attack");
    EXPECT_EQ(Hear(6), "+Attack -Attack +Idle ");
}
