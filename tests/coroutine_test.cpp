// Tests what coroutines wait for, how they fail, and when they end.
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/scene_object.h"

#include <gtest/gtest.h>

namespace {
// An empty behaviour that owns coroutines, so that tests can hide or destroy the object they
// belong to.
class Host : public Behaviour {
    CLASS(Host, Behaviour)
};
DEFINE_CLASS(Host)

Coroutine Nested(std::string& trace, int waits)
{
    // The trace is held by reference, so the caller's string must outlive the coroutine. With
    // `waits` of 0 the whole body runs without a pause.
    trace += "in ";
    for (int i = 0; i < waits; ++i) co_await NextFrame();
    trace += "out ";
}

Coroutine Outer(std::string& trace)
{
    co_await Nested(trace, 0);
    trace += "same ";
    co_await Nested(trace, 1);
    // With frames of 0.02 s this takes three frames: 0.04 s is too short, 0.06 s is enough.
    co_await Seconds(0.05f);
    trace += "later ";
    // Continues within the same frame, so "later" and "end" appear after one step.
    co_await FrameEnd();
    trace += "end";
}

Coroutine Failing()
{
    // Moves the failure into a later frame, so that it does not happen inside `StartCoroutine`.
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
        // Counts before it waits, so starting the coroutine already adds one step.
        ++steps;
        co_await NextFrame();
    }
}

// Waits until it is cancelled. Then creates an object below `parent`, and destroys it.
Coroutine CreatingAtTheEnd(SceneObject* parent, Ref<SceneObject>& created)
{
    // The loop below never ends, so this destructor runs when the cancelled coroutine's locals are
    // destroyed. That is how code gets to run during the cancellation.
    struct AtTheEnd {
        SceneObject* parent;
        Ref<SceneObject>& created;
        ~AtTheEnd()
        {
            created = &SceneObject::Create("Late", parent);
            Destroy(*created);
        }
    } atTheEnd{parent, created};
    for (;;) co_await NextFrame();
}

// Each awaited coroutine finishes at once, so the loop runs to its end in a single call. If each
// await left something on the stack, this many would overflow it.
Coroutine AwaitingMany(int& count)
{
    for (int i = 0; i < 100'000; ++i) {
        std::string unused;
        co_await Nested(unused, 0);
        ++count;
    }
}
}

TEST(Coroutines, WaitForFramesSecondsAndEachOther)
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

TEST(Coroutines, WaitForTheNextFrameEvenIfStartedDuringAFrame)
{
    // Static, because the unary plus turns the lambda into a plain function pointer, which cannot
    // capture a local variable.
    static int steps = 0;
    FrameLoop::onContacts.Add(+[] {
        // The handler runs in each frame, and the condition keeps it from starting a second
        // coroutine. A count of 2 after the first frame would mean that `NextFrame` had continued
        // in the frame it was called in.
        if (steps == 0) FrameLoop::StartCoroutine(Endless(steps));
    });
    FrameLoop::Step(0.02f);
    EXPECT_EQ(steps, 1);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(steps, 2);
}

TEST(Coroutines, PassExceptionsToTheirAwaiterAndAwaitWithoutUsingUpTheStack)
{
    std::string trace;
    FrameLoop::StartCoroutine(Catching(trace));
    // Nobody awaits this one, so its exception must end up in the log, while `Catching` receives
    // the other.
    FrameLoop::StartCoroutine(Failing());
    FrameLoop::Step(0.02f);
    EXPECT_EQ(trace, "broken");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "broken"));
    int count = 0;
    FrameLoop::StartCoroutine(AwaitingMany(count));
    // No frame has passed since the start.
    EXPECT_EQ(count, 100'000);
}

TEST(Coroutines, ContinueWhileTheirHostIsInactiveAndEndWithIt)
{
    int steps = 0;
    SceneObject& object = SceneObject::Create("Host");
    object.Add<Host>().StartCoroutine(Endless(steps));
    object.SetActive(false);
    FrameLoop::Steps(3);
    // One step at the start and one in each of three frames, although the object was inactive.
    EXPECT_EQ(steps, 4);
    Destroy(object);
    FrameLoop::Steps(3);
    EXPECT_EQ(steps, 4);

    SceneObject& inactive = SceneObject::Create("Never active");
    inactive.SetActive(false);
    // This object was never active. The coroutine still takes its first step, 4 + 1 = 5, and must
    // end with the object before the next frame.
    inactive.Add<Host>().StartCoroutine(Endless(steps));
    Destroy(inactive);
    FrameLoop::Steps(3);
    EXPECT_EQ(steps, 5);

    Ref<SceneObject> created;
    SceneObject& parent = SceneObject::Create("Parent");
    parent.Add<Host>().StartCoroutine(CreatingAtTheEnd(&parent, created));
    Destroy(parent);
    // Has to delete both the parent and the object that was created while the parent was being
    // destroyed.
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(created) << "what a cancelled coroutine destroys must be deleted in the same frame";
}
