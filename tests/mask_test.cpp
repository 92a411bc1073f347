// Tests the masks that cover the screen during long work: their progress bar, their splash pictures, and when the job
// queue accepts new work again.
#include "common/translation.h"
#include "core/job.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/widgets/label.h"
#include "started_game.h"

namespace {
// Each round gives up one frame, so WorkFor(0) ends without waiting.
Coroutine WorkFor(int frames)
{
    for (; frames > 0; --frames) co_await NextFrame();
}

// Starts ten jobs of 20 frames each behind a mask. Returns the mask as soon as it covers the screen.
UIProgressMask& StartWork()
{
    Screen::OpenHeadless();
    for (int i = 0; i < 10; ++i) EXPECT_TRUE(Job::i->Enqueue(WorkFor(20)));
    Job::i->Run("UIProgressMask");
    // Running the queue only begins to open the mask. Callers may rely on a mask that already
    // covers the screen.
    StepUntil([] { return UIMask::isEntered; });
    return *UI::i->object().GetBelow<UIProgressMask>();
}

class Mask : public testing::Test {
    void SetUp() override { StartGame(); }
};
}

TEST_F(Mask, ShowsTheProgressAndRefusesNewWorkUntilItIsGone)
{
    std::string exited;
    // The name of the mask is read while the event is being reported, and is compared only after
    // the mask is gone.
    TriggerRegistry listener("MaskExit",
                             {.confirm = {UI::i.Get(), [&] { exited = Trigger::i->blackboard.exitingMask; }}});
    Trigger::Register(listener);
    // The reference turns false once the mask is destroyed, which is how the test notices the end.
    const Ref<UIProgressMask> mask = &StartWork();
    int frames = 0;
    while (!Job::i->isComplete) {
        EXPECT_FALSE(Job::i->Enqueue(WorkFor(0)));
        FrameLoop::Step(0.02f);
        ++frames;
        // The bar counts finished jobs, not frames. With 7 of 10 jobs left it shows 1 - 7 / 10 =
        // 0.3, and it stays there until the next job ends.
        EXPECT_FLOAT_EQ(mask->progressBar->Value(), 1 - static_cast<float>(Job::i->count()) / 10);
    }
    // Ten jobs of 20 frames take 200 frames only if they run one after another. Side by side they
    // would need about 20.
    EXPECT_GE(frames, 200);
    // The jobs are complete before the mask has closed. Waiting for its end matters, because only
    // then must the queue accept work again.
    StepUntil([&] { return !mask; });
    EXPECT_EQ(exited, "UIProgressMask");
    EXPECT_FALSE(UIMask::isRunning || UIMask::isEntered || UIMask::isWaiting || UIMask::isExited);
    EXPECT_TRUE(Job::i->Enqueue(WorkFor(0)));
}

// The exception must end up in the log without stopping the steps that close the mask. Otherwise
// the mask would stay on the screen.
TEST_F(Mask, ClosesEvenIfAListenerThrows)
{
    TriggerRegistry listener("MaskExit", {.confirm = {UI::i.Get(), [] { throw std::runtime_error("no lamp"); }}});
    Trigger::Register(listener);
    const Ref<UIProgressMask> mask = &StartWork();
    StepUntil([&] { return !mask; });
    EXPECT_FALSE(UIMask::isRunning);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "no lamp"));
}

TEST_F(Mask, ATapChangesTheSplashPicture)
{
    UIProgressMask& mask = StartWork();
    // Compares the splash objects before and after a tap. The two frames let the mask handle the
    // tap and swap the picture.
    const auto tapChangesSplash = [&] {
        const SceneObject* before = mask.splash;
        Input::Tap({0, 0});
        FrameLoop::Steps(2);
        return mask.splash != before;
    };
    const std::string first = mask.splash->name;
    std::set<std::string> names = {first};
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(tapChangesSplash()) << "loading may take only a moment, so taps must count from its beginning";
        names.insert(mask.splash->name);
    }
    // The first name and three more were inserted, but the third tap leads back to the first
    // picture. Three different names therefore mean that none was skipped or shown twice in
    // between.
    EXPECT_EQ(names.size(), 3u);
    EXPECT_EQ(mask.splash->name, first) << "the first picture must come again after the last";
    const auto& splash = *mask.splash->Get<UIMaskSplash>();
    std::vector<std::string> texts;
    for (const auto* label : mask.splash->GetAllBelow<Label>()) texts.push_back(label->text);
    EXPECT_EQ(texts, (std::vector{Translation::Get(splash.title), Translation::Get(splash.description)}));

    // Other templates can limit when taps count.
    mask.splashRefreshableProgress = {0.15f, 0.85f};
    // Two finished jobs, or 40 frames, are needed to pass 15 %. The taps so far took six frames.
    EXPECT_FALSE(tapChangesSplash()) << "less than 15 % of the work is done";
    StepUntil([&] { return mask.progressBar->Value() >= 0.4f; });
    EXPECT_TRUE(tapChangesSplash());
    // The progress now allows a change, so only the minimum duration of the picture can refuse the
    // tap. It is set back to 0 afterwards, so that the last check depends on progress alone.
    mask.splashDuration = 100;
    EXPECT_FALSE(tapChangesSplash());
    mask.splashDuration = 0;
    // Progress moves in tenths, so this ends at 0.9, while the last job still has frames to run
    // and the mask is still there for the tap.
    StepUntil([&] { return mask.progressBar->Value() > 0.85f; });
    EXPECT_FALSE(tapChangesSplash()) << "more than 85 % of the work is done";
}

TEST_F(Mask, OpensAndClosesWithoutWorkOrEventBus)
{
    Destroy(Trigger::i->object());
    FrameLoop::Step(0.02f);
    // No job ever runs here, so the flag is set by hand to let the masks close.
    Job::i->isComplete = true;
    for (const char* name : {"UIFadeMask", "UICurtainMask", "UILoadingMask"}) {
        const Ref<SceneObject> mask = UI::OpenUI("Masks", name);
        FrameLoop::Step(0.02f);
        EXPECT_TRUE(UIMask::isRunning) << name;
        StepUntil([&] { return !mask; });
        EXPECT_FALSE(UIMask::isRunning) << name;
    }
}

// The part of the name before the underscore is used: in capitals for the title, as it stands for
// the description.
TEST(UIMaskSplash, DerivesItsTermsFromTheNameOfItsObject)
{
    SceneObject& object = SceneObject::Create("Bram_C1");
    auto& splash = object.Add<UIMaskSplash>();
    splash.ResetTranslationKey();
    EXPECT_EQ(splash.title, "#BRAM_PLAYABLE_NAME");
    EXPECT_EQ(splash.description, "Bram_Playable_Description");
}
