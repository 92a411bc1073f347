// Masks over long work: how far it is, splash pictures, and when new work is taken again.
#include "common/translation.h"
#include "core/job.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/widgets/label.h"
#include "started_game.h"

namespace {
Coroutine WorkFor(int frames)
{
    for (; frames > 0; --frames) co_await NextFrame();
}

// Ten jobs of 20 frames each, behind a mask.
UIProgressMask& BeginWork()
{
    Screen::OpenHeadless();
    for (int i = 0; i < 10; ++i) EXPECT_TRUE(Job::i->Enqueue(WorkFor(20)));
    Job::i->Run("UIProgressMask");
    StepUntil([] { return UIMask::isEntered; });
    return *UI::i->object().GetBelow<UIProgressMask>();
}

class Mask : public testing::Test {
    void SetUp() override { StartGame(); }
};
}

TEST_F(Mask, CoversTheWorkAndTakesNoNewOneUntilItIsGone)
{
    std::string exited;
    TriggerRegistry listener("MaskExit",
                             {.confirm = {UI::i.Get(), [&] { exited = Trigger::i->blackboard.exitingMask; }}});
    Trigger::i->Register(listener);
    const Ref<UIProgressMask> mask = &BeginWork();
    int frames = 0;
    while (!Job::i->isComplete) {
        EXPECT_FALSE(Job::i->Enqueue(WorkFor(0)));
        FrameLoop::Step(0.02f);
        ++frames;
        EXPECT_FLOAT_EQ(mask->progressBar->Value(), 1 - static_cast<float>(Job::i->count()) / 10);
    }
    EXPECT_GE(frames, 200);
    StepUntil([&] { return !mask; });
    EXPECT_EQ(exited, "UIProgressMask");
    EXPECT_FALSE(UIMask::isRunning || UIMask::isEntered || UIMask::isWaiting || UIMask::isExited);
    EXPECT_TRUE(Job::i->Enqueue(WorkFor(0)));
}

TEST_F(Mask, LeavesTheWayFreeWhenAListenerFails)
{
    TriggerRegistry listener("MaskExit", {.confirm = {UI::i.Get(), [] { throw std::runtime_error("no lamp"); }}});
    Trigger::i->Register(listener);
    const Ref<UIProgressMask> mask = &BeginWork();
    StepUntil([&] { return !mask; });
    EXPECT_FALSE(UIMask::isRunning);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "no lamp"));
}

TEST_F(Mask, ATapSwapsTheSplashWhileTheWorkIsUnderWay)
{
    UIProgressMask& mask = BeginWork();
    const auto tapSwaps = [&] {
        const SceneObject* before = mask.splash;
        Input::Tap({0, 0});
        FrameLoop::Steps(2);
        return mask.splash != before;
    };
    EXPECT_FALSE(tapSwaps()) << "too early";
    StepUntil([&] { return mask.progressBar->Value() >= 0.4f; });
    const std::string first = mask.splash->name;
    std::set<std::string> names = {first};
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(tapSwaps());
        names.insert(mask.splash->name);
    }
    EXPECT_EQ(names.size(), 3u);
    EXPECT_EQ(mask.splash->name, first) << "round and round";
    const auto& splash = *mask.splash->Get<UIMaskSplash>();
    std::vector<std::string> texts;
    for (const auto* label : mask.splash->GetAllBelow<Label>()) texts.push_back(label->text);
    EXPECT_EQ(texts, (std::vector{Translation::Get(splash.title), Translation::Get(splash.description)}));
    StepUntil([&] { return mask.progressBar->Value() > 0.85f; });
    EXPECT_FALSE(tapSwaps()) << "too late";
}

TEST_F(Mask, PlaysAlsoWithoutWorkOrBus)
{
    Destroy(Trigger::i->object());
    FrameLoop::Step(0.02f);
    Job::i->isComplete = true;
    for (const char* name : {"UIFadeMask", "UICurtainMask", "UILoadingMask"}) {
        const Ref<SceneObject> mask = UI::OpenUI("Masks", name);
        FrameLoop::Step(0.02f);
        EXPECT_TRUE(UIMask::isRunning) << name;
        StepUntil([&] { return !mask; });
        EXPECT_FALSE(UIMask::isRunning) << name;
    }
}

TEST(UIMaskSplash, NamesItsTermsAfterItself)
{
    SceneObject& object = SceneObject::Create("Bram_C1");
    auto& splash = object.Add<UIMaskSplash>();
    splash.ResetTranslationKey();
    EXPECT_EQ(splash.title, "#BRAM_PLAYABLE_NAME");
    EXPECT_EQ(splash.description, "Bram_Playable_Description");
}
