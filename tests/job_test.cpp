// Tests the queue for long work: its order, masks, failures and time limit per frame.
#include "common/clock.h"
#include "common/power_settings.h"
#include "complaints.h"
#include "core/job.h"
#include "core/mask_state.h"
#include "diary.h"
#include "engine/frame_loop.h"
#include "engine/log.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace {
SceneObject* mask = nullptr;

// Writes its name to the diary in each frame, and then "NAME. " at its end.
Coroutine Work(std::string name, int frames)
{
    for (int i = 0; i < frames; ++i) {
        diary += name;
        co_await NextFrame();
    }
    diary += name + ". ";
}

Coroutine Fail(int frames)
{
    for (int i = 0; i < frames; ++i) co_await NextFrame();
    throw std::runtime_error("no such unit");
}

struct Jobs : testing::Test {
    Job& job = SceneObject::Create("Job").Add<Job>();

    void SetUp() override
    {
        Stopwatch::testMilliseconds = 0;
        job.Timer.Restart();
    }
};
}

TEST_F(Jobs, RunInTheOrderOfTheQueue)
{
    CLOCK& clock = SceneObject::Create("Clock").Add<CLOCK>();
    clock.stopEffectAgentCount.SetValue(2);
    EXPECT_TRUE(job.Enqueue(Work("a", 2)));
    EXPECT_TRUE(job.Enqueue(Work("b", 0)));
    EXPECT_EQ(job.count(), 2);

    job.Run("");
    EXPECT_EQ(TakeDiary(), "a");
    job.Enqueue(Work("c", 1));
    job.Run("UILoadingMask"); // does nothing: the current run also does the new work
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "aa. b. c");
    EXPECT_FALSE(job.isComplete);
    EXPECT_TRUE(clock.isPaused());
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "c. ");
    EXPECT_TRUE(job.isComplete);
    EXPECT_FALSE(clock.isPaused());

    // A new run can start in the frame in which the last one ended.
    job.Enqueue(Work("d", 0));
    job.Run("");
    EXPECT_EQ(TakeDiary(), "d. ");
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Jobs, WaitForTheirMaskAndRefuseNewWorkWhileItIsShown)
{
    MaskState::Open = [](const std::string& name) -> Object* {
        MaskState::isRunning = true;
        return mask = &SceneObject::Create(name);
    };
    job.Enqueue(Work("a", 0));
    job.Run("UIProgressMask");
    FrameLoop::Steps(3);
    EXPECT_EQ(mask->name, "UIProgressMask");
    EXPECT_EQ(TakeDiary(), "");

    EXPECT_FALSE(job.Enqueue(Work("b", 0)));
    std::vector<Coroutine> more;
    more.push_back(Work("c", 0));
    EXPECT_FALSE(job.Enqueue(std::move(more)));
    EXPECT_EQ(job.count(), 1);
    EXPECT_TRUE(job.Enqueue(std::vector<Coroutine>()));

    MaskState::isEntered = true;
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "a. ");
}

TEST_F(Jobs, RunEvenIfTheirMaskIsMissingOrDestroyed)
{
    job.Enqueue(Work("a", 0));
    job.Run("UIMissingMask");
    EXPECT_EQ(TakeDiary(), "a. ");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Mask Not Found: UIMissingMask"));

    MaskState::Open = [](const std::string& name) -> Object* { return mask = &SceneObject::Create(name); };
    FrameLoop::Step(0.02f);
    job.Enqueue(Work("b", 0));
    job.Run("UIProgressMask");
    Destroy(*mask); // before it covers the screen
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "b. ");
}

TEST_F(Jobs, LogWhereAFailedCoroutineWasEnqueuedAndRunTheNext)
{
    job.Enqueue(Fail(0));
    job.Enqueue(Fail(2));
    const int line = __LINE__ - 1;
    job.Enqueue(Work("a", 0));
    job.Run("");
    FrameLoop::Steps(3);
    EXPECT_EQ(TakeDiary(), "a. ");
    EXPECT_TRUE(job.isComplete);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "job_test.cpp:" + std::to_string(line) + ": no such unit"));
}

TEST_F(Jobs, SpreadLongLoopsOverSeveralFrames)
{
    Job::FrameShare = PowerSettings::frameShare; // the value that APP sets if the game has a window
    Stopwatch::testMilliseconds = 100;
    EXPECT_FALSE(Job::CheckTimeElapsed());
    Stopwatch::testMilliseconds = 101;
    EXPECT_TRUE(Job::CheckTimeElapsed());

    std::vector<int> numbers = {1, 2, 3, 4};
    const auto slow = [&](int number) {
        if (number == 1) numbers.push_back(5); // not visited, because the loop has its own copy
        diary += std::to_string(number);
        *Stopwatch::testMilliseconds += 60;
    };
    std::vector<int> late;
    job.Timer.Restart();
    job.Enqueue(ListExtension::ForEachRoutine(numbers, slow));
    job.Enqueue(ListExtension::ForEachRoutine(&late, slow));
    job.Enqueue(Work("end", 0));
    job.Run("");
    EXPECT_EQ(TakeDiary(), "12");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "34");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "");
    late = {6}; // not visited: the list was empty when its loop began
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "end. ");
}
