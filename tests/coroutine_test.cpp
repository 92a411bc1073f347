// Routines: what they wait for, how they fail, and when they end.
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/scene_object.h"

#include <gtest/gtest.h>

namespace {
class Host : public Behaviour {
    CLASS(Host, Behaviour)
};
DEFINE_CLASS(Host)

Coroutine Nested(std::string& trace, int waits)
{
    trace += "in ";
    for (int i = 0; i < waits; ++i) co_await NextFrame();
    trace += "out ";
}

Coroutine Outer(std::string& trace)
{
    co_await Nested(trace, 0);
    trace += "same ";
    co_await Nested(trace, 1);
    co_await Seconds(0.05f);
    trace += "later ";
    co_await FrameEnd();
    trace += "end";
}

Coroutine Failing()
{
    co_await NextFrame();
    throw std::runtime_error("broken");
}

Coroutine Catching(std::string& trace)
{
    try {
        co_await Failing();
    } catch (const std::runtime_error& failure) {
        trace = failure.what();
    }
}

Coroutine Endless(int& steps)
{
    for (;;) {
        ++steps;
        co_await NextFrame();
    }
}

Coroutine Tidying(SceneObject* ruin, Ref<SceneObject>& left)
{
    struct Leaving {
        SceneObject* ruin;
        Ref<SceneObject>& left;
        ~Leaving()
        {
            left = &SceneObject::Create("Left", ruin);
            Destroy(*left);
        }
    } leaving{ruin, left};
    for (;;) co_await NextFrame();
}

Coroutine Deep(int& count)
{
    for (int i = 0; i < 100'000; ++i) {
        std::string unused;
        co_await Nested(unused, 0);
        ++count;
    }
}
}

TEST(Routines, WaitForFramesSecondsAndEachOther)
{
    std::string trace;
    FrameLoop::StartCoroutine(Outer(trace));
    EXPECT_EQ(trace, "in out same in ");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(trace, "in out same in out ");
    FrameLoop::Steps(2, 0.02f);
    EXPECT_EQ(trace, "in out same in out ");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(trace, "in out same in out later end");
}

TEST(Routines, WaitForTheNextFrameAlsoWhenBegunInsideOne)
{
    static int steps = 0;
    FrameLoop::onContacts.Add(+[] {
        if (steps == 0) FrameLoop::StartCoroutine(Endless(steps));
    });
    FrameLoop::Step(0.02f);
    EXPECT_EQ(steps, 1);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(steps, 2);
}

TEST(Routines, FailuresReachTheAwaitingRoutineAndManyAwaitsNeedNoStack)
{
    std::string trace;
    FrameLoop::StartCoroutine(Catching(trace));
    FrameLoop::StartCoroutine(Failing());
    FrameLoop::Step(0.02f);
    EXPECT_EQ(trace, "broken");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "broken"));
    int count = 0;
    FrameLoop::StartCoroutine(Deep(count));
    EXPECT_EQ(count, 100'000);
}

TEST(Routines, GoOnWhileTheHostSleepsAndEndWithIt)
{
    int steps = 0;
    SceneObject& object = SceneObject::Create("Host");
    object.Add<Host>().StartCoroutine(Endless(steps));
    object.SetActive(false);
    FrameLoop::Steps(3);
    EXPECT_EQ(steps, 4);
    Destroy(object);
    FrameLoop::Steps(3);
    EXPECT_EQ(steps, 4);

    SceneObject& sleeper = SceneObject::Create("Never woken");
    sleeper.SetActive(false);
    sleeper.Add<Host>().StartCoroutine(Endless(steps));
    Destroy(sleeper);
    FrameLoop::Steps(3);
    EXPECT_EQ(steps, 5);

    Ref<SceneObject> left;
    SceneObject& ruin = SceneObject::Create("Ruin");
    ruin.Add<Host>().StartCoroutine(Tidying(&ruin, left));
    Destroy(ruin);
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(left) << "what an ending routine destroys goes in the same frame, with its parent";
}
