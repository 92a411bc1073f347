// Tests how agents walk: around obstacles and each other, and together as a crowd.
#include "engine/navigation.h"

#include "engine/box_collider.h"
#include "engine/frame_loop.h"
#include "engine/timeline.h"

#include <gtest/gtest.h>

namespace {
// Each test gets a new field with the wall and mesh, made before its body runs. Tests add agents,
// give them destinations and let frames pass, then compare positions. Walks along x = 0 meet the
// wall, walks along x = -4 do not.
struct NavigationTest : testing::Test {
    NavigationMesh& mesh = CreateMesh();

    // Creates a field with a wall in its middle, which is 4 metres long and runs along the x axis.
    static NavigationMesh& CreateMesh()
    {
        SceneObject& field = SceneObject::Create("Field");
        SceneObject& wall = SceneObject::Create("Wall", &field);
        wall.layer = "Obstacle";
        // The wall covers x from -2 to 2, so an agent at x = -4 has 2 metres to spare.
        wall.Add<BoxCollider>().size = {4, 2, 1};
        return field.Add<NavigationMesh>();
    }
    static NavigationAgent& AddAgent(Vector3 position)
    {
        SceneObject& walker = SceneObject::Create("Walker");
        walker.SetWorldPosition(position);
        // Each walker has its own clock, so a test can pause one agent while the others go on.
        walker.Add<LocalClock>();
        walker.Add<Timeline>();
        auto& agent = walker.Add<NavigationAgent>();
        // Agents reach their full speed almost at once, so a test can expect speed times time as
        // the distance.
        agent.acceleration = 1e9f;
        return agent;
    }
    // Runs frames for this many seconds. Returns where the agent stands then.
    static Vector3 After(NavigationAgent& agent, float seconds)
    {
        // Time is rounded up to whole frames: 0.033 seconds give exactly one, because 1/30 is
        // slightly more. Each frame moves all agents, not just the one passed in.
        for (float passed = 0; passed < seconds; passed += 1 / 30.0f) FrameLoop::Step(1 / 30.0f);
        return agent.object().WorldPosition();
    }
};
}

TEST_F(NavigationTest, AnAgentWalksAroundAWallAndStopsAtItsStoppingDistance)
{
    NavigationAgent& agent = AddAgent({0, 0, -5});
    agent.stoppingDistance = 1;
    agent.SetDestination({0, 0, 5});
    float widest = 0;
    // Samples the sideways distance every 0.1 seconds for about 6 seconds, because the end
    // position alone would not show which way the agent took.
    for (int i = 0; i < 60; ++i) widest = std::max(widest, std::abs(After(agent, 0.1f).x));
    const Vector3 end = agent.object().WorldPosition();
    // The wall ends 2 metres from the middle. An agent that walked straight through it would stay
    // near x = 0.
    EXPECT_GT(widest, 1.9f) << "must not walk through the wall";
    EXPECT_LE((end - Vector3{0, 0, 5}).Length(), 1.001f);
    // The lower limit fails if the agent ignores its stopping distance and walks on to the
    // destination.
    EXPECT_GT((end - Vector3{0, 0, 5}).Length(), 0.7f);
}

TEST_F(NavigationTest, AnAgentStopsWhileItsClockIsPausedAndContinuesFromWhereItIsMoved)
{
    NavigationAgent& agent = AddAgent({-4, 0, -5});
    agent.speed = 2;
    agent.SetDestination({-4, 0, 5});
    agent.object().Get<LocalClock>()->paused = true;
    EXPECT_NEAR(After(agent, 1).z, -5, 0.01f);
    // Pausing must hold the agent without overwriting the speed that was set for it.
    EXPECT_EQ(agent.speed, 2);
    agent.object().Get<LocalClock>()->paused = false;
    // One second at speed 2 leads from z = -5 to -3. A frame covers about 0.07 metres, so the
    // tolerance allows a few frames more or less.
    EXPECT_NEAR(After(agent, 1).z, -3, 0.3f);
    agent.object().SetWorldPosition({4, 0, 0});
    const Vector3 next = After(agent, 0.5f);
    // Half a second at speed 2 covers about 1 metre, so x must still be near 3. An agent that
    // jumped back to its old path would be at x = -4.
    EXPECT_GT(next.x, 2.5f);
    // The move must not end the walk either: the old destination still counts.
    EXPECT_NE(next, (Vector3{4, 0, 0}));
}

TEST_F(NavigationTest, AgentsThatMeetWalkAroundEachOther)
{
    // Both walk on the same line in opposite directions, so neither arrives unless they give way
    // to each other.
    NavigationAgent &up = AddAgent({-4, 0, -4}), &down = AddAgent({-4, 0, 4});
    up.SetDestination({-4, 0, 4});
    down.SetDestination({-4, 0, -4});
    // Larger than the 8 metres between them at the start, so the first measurement replaces it.
    float nearest = 9;
    // Runs one frame per round, 4 seconds in all, so that even a short overlap is noticed.
    for (int i = 0; i < 120; ++i)
        nearest = std::min(nearest, (After(up, 0.033f) - down.object().WorldPosition()).Length());
    EXPECT_GT(nearest, 0.4f);
    EXPECT_GT(up.object().WorldPosition().z, 3);
    EXPECT_LT(down.object().WorldPosition().z, -3);
    EXPECT_LT(down.object().Forward().z, -0.9f) << "must look where it walks";
}

TEST_F(NavigationTest, AgentsInTheSamePlaceMoveApart)
{
    const Vector3 place{-4, 0, -4};
    // No agent gets a destination, so all movement comes from moving apart. For two agents in
    // exactly the same place, their positions give no direction in which to separate.
    NavigationAgent &one = AddAgent(place), &same = AddAgent(place), &beside = AddAgent(place + Vector3{0, 0, 0.3f});
    NavigationAgent& paused = AddAgent(place + Vector3{0, 0, -0.1f});
    // With a radius of 0.5, two agents just touch when their centres are 1 metre apart. The check
    // below accepts 0.95.
    for (NavigationAgent* each : {&one, &same, &beside, &paused}) each->radius = 0.5f;
    paused.object().Get<LocalClock>()->paused = true;
    EXPECT_LT((After(one, 0.1f) - place).Length(), 0.2f) << "must move apart slowly, not jump";
    After(one, 3);
    const std::vector<NavigationAgent*> all{&one, &same, &beside, &paused};
    // Compares each pair once, which makes 6 pairs for 4 agents.
    for (std::size_t i = 0; i < all.size(); ++i)
        for (std::size_t j = 0; j < i; ++j)
            EXPECT_GT((all[i]->object().WorldPosition() - all[j]->object().WorldPosition()).Length(), 0.95f);
    // The paused agent must not be pushed at all, so the others have to make all the room.
    EXPECT_EQ(paused.object().WorldPosition(), (place + Vector3{0, 0, -0.1f}));
}

// Two groups from opposite ends of the field all try to reach the same agent.
TEST_F(NavigationTest, ACrowdTakesTheSamePlacesInEachRun)
{
    const auto fight = [] {
        std::vector<NavigationAgent*> walkers;
        for (int i = 0; i < 12; ++i) {
            // Six walkers stand at each end, 1.5 metres apart, with x from -3.75 to 3.75.
            walkers.push_back(&AddAgent({static_cast<float>(i % 6) * 1.5f - 3.75f, 0, i < 6 ? -7.0f : 7.0f}));
            walkers.back()->stoppingDistance = 1.6f;
        }
        NavigationAgent& target = *walkers.front();
        for (int frame = 0; frame < 300; ++frame) {
            // The target walks too, so the others need its new position as their destination in
            // each frame.
            for (NavigationAgent* walker : walkers)
                walker->SetDestination(walker == &target ? Vector3{0, 0, -3} : target.object().WorldPosition());
            FrameLoop::Step(1 / 30.0f);
        }
        std::vector<Vector3> places;
        int atTheTarget = 0;
        for (NavigationAgent* walker : walkers) {
            places.push_back(walker->object().WorldPosition());
            // Adds 1 for each walker within the stopping distance, with a little room for
            // rounding. The target itself counts, at distance 0.
            atTheTarget += (places.back() - places.front()).Length() <= 1.6001f;
        }
        EXPECT_GE(atTheTarget, 9);
        for (NavigationAgent* walker : walkers) Destroy(walker->object());
        FrameLoop::Steps(2); // one frame without agents resets the crowd
        return places;
    };
    const auto first = fight();
    // Compares the positions exactly, so anything left over from the first run that changes a
    // single step makes this fail.
    EXPECT_TRUE(first == fight());
}
