// Tests the animations of the characters who stand in the lobby.
#include "figures/npc.h"

#include "engine/resources.h"
#include "figures/animator_extension.h"
#include "show.h"

// A frame lasts 0.02 seconds here, and the NPC changes its animation after at least 1 second of
// waiting.
TEST(NPC, ChangesItsIdleAnimationAfterAWhile)
{
    SceneObject& person = Show(R"(
        <Object><NPC idleMinimumDuration="1" idleIndexMin="1" idleIndexMax="2"/>
          <Use template="World/Puppets/Wren" name="Figure" controller="World/Builds/Lobby"/>
        </Object>)");
    auto& npc = *person.Get<NPC>();
    auto& animator = *person.GetBelow<Animator>();
    FrameLoop::Steps(40);
    // Only 0.8 seconds have passed, less than the minimum.
    EXPECT_EQ(animator.GetInt("IdleIndex"), 0);
    animator.Play("Reaction");
    FrameLoop::Steps(10);
    EXPECT_EQ(npc.idleTime, 0) << "a reaction must reset the waiting time";
    FrameLoop::Steps(45);
    EXPECT_EQ(animator.CurrentState().name, "Idle");
    // The 0.9 seconds since the last check are too short for a change, provided that the reaction
    // has reset the waiting time.
    EXPECT_EQ(animator.GetInt("IdleIndex"), 0);
    FrameLoop::Steps(52);
    EXPECT_EQ(animator.GetInt("IdleIndex"), 1);
    FrameLoop::Steps(110);
    EXPECT_NEAR(animator.CurrentState().length, 2.4f, 0.001f) << "the next loop must play the other idle animation";
    Destroy(person);
    FrameLoop::Step(0.02f);
    // A destroyed NPC must not stay in the shared buffer.
    EXPECT_TRUE(NPC::Buffer.empty());
}

TEST(NPC, ReadingAParameterOfAnInactiveAnimatorReturnsTheDefault)
{
    SceneObject& person = Show(R"(
        <Object><Use template="World/Puppets/Wren" name="Figure" controller="World/Builds/Lobby"/></Object>)");
    auto& animator = *person.GetBelow<Animator>();
    AnimatorExtension::Set(animator, "IdleIndex", 2);
    // The parameter is an integer, so setting it to a float must leave the 2 in place.
    AnimatorExtension::Set(animator, "IdleIndex", 7.0f);
    EXPECT_EQ(AnimatorExtension::Get(animator, "IdleIndex", 5), 2);
    EXPECT_EQ(AnimatorExtension::Get(animator, "IdleIndex", 0.5f), 0.5f)
        << "must return the default if the parameter has another type";
    // The result 1 differs from the default 3, which shows that it was read from the animator.
    EXPECT_EQ(AnimatorExtension::Get(std::vector{&animator}, "SpeedScale", 3.0f).at(&animator), 1);
    person.SetActive(false);
    EXPECT_EQ(AnimatorExtension::Get(animator, "IdleIndex", 5), 5);
}
