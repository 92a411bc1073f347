// Tests what a battle shows over the whole screen: warnings, flashes and names of places.
#include "engine/resources.h"
#include "engine/sound.h"
#include "engine/widgets/label.h"
#include "managers.h"
#include "show.h"
#include "ui/ui.h"
#include "ui/ui_hud_instance.h"
#include "ui/ui_overlays.h"

namespace {
// Must run before any overlay can show, since the Play functions need a UI.
void CreateUI()
{
    AddManagers();
    Clone(*Resources::Template("Managers/UI"));
    FrameLoop::Step(0.02f);
}

std::size_t WarningCount()
{
    return UI::i->object().GetAllBelow<UICoreWarningOverlay>(true).size();
}
}

TEST(UICoreWarningOverlay, AppearsOnceAfterItsDelayInBattleTime)
{
    UICoreWarningOverlay::Play(0); // does nothing without a UI
    CreateUI();
    UICoreWarningOverlay::Play(0);
    // The second call must neither add another warning nor play the sound again.
    UICoreWarningOverlay::Play(0);
    EXPECT_EQ(WarningCount(), 1u);
    EXPECT_TRUE(UICoreWarningOverlay::i->isActive());
    EXPECT_EQ(Sound::PlayCount("Warning"), 1);
    Destroy(UICoreWarningOverlay::i->object());

    UICoreWarningOverlay::Play(0.5f);
    // The warning exists from the call on, but stays inactive until its delay is over.
    const Ref<UICoreWarningOverlay> later = UICoreWarningOverlay::i;
    CLOCK::i->globalClock->paused = true;
    // These 50 frames last 1 second, twice the delay, but the paused battle clock must not count
    // them.
    FrameLoop::Steps(50);
    EXPECT_EQ(UICoreWarningOverlay::i, later); // destroying the first warning must not reset `i`
    EXPECT_FALSE(later->isActive());
    CLOCK::i->globalClock->paused = false;
    // 27 frames of 0.02 seconds make 0.54 seconds, just more than the delay of 0.5.
    FrameLoop::Steps(27);
    EXPECT_TRUE(later->isActive());
    EXPECT_EQ(Sound::PlayCount("Warning"), 2);
    EXPECT_EQ(WarningCount(), 1u);
}

TEST(UIEnemyWarningOverlay, IsDestroyedWithTheScreensOfItsStage)
{
    CreateUI();
    // Covers a warning that already shows and one that still waits for its delay.
    for (const float delay : {0.0f, 0.5f}) {
        UIEnemyWarningOverlay::Play(delay);
        ASSERT_TRUE(UIEnemyWarningOverlay::i);
        FrameLoop::StartCoroutine(UI::Clear());
        FrameLoop::Step(0.02f);
        EXPECT_FALSE(UIEnemyWarningOverlay::i) << delay;
    }
}

TEST(UIColorOverlay, SeveralCanShowAndEachIsDestroyedAtItsEnd)
{
    CreateUI();
    const Ref<SceneObject> first = UI::OpenUI("Overlays", "UIColorOverlay");
    const Ref<SceneObject> second = UI::OpenUI("Overlays", "UIColorOverlay");
    EXPECT_NE(first, second);
    // After 0.2 seconds both still show. After 1 second in all, both must have destroyed
    // themselves.
    FrameLoop::Steps(10);
    EXPECT_TRUE(first && second);
    FrameLoop::Steps(40);
    EXPECT_FALSE(first || second);
}

TEST(UILocationNameSubtitle, SeveralCanShowUntilAllAreCleared)
{
    UILocationNameSubtitle::Play("Nowhere"); // does nothing without a UI
    CreateUI();
    UILocationNameSubtitle::Play("Ember Square");
    UILocationNameSubtitle::Play("East Gate");
    // Refers to the container's own list, so the last check sees the change made by Clear().
    const auto& shown = UI::i->subtitleContainer->Children();
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[1]->GetBelow<Label>()->text, "East Gate");
    FrameLoop::StartCoroutine(UIHudInstance::Clear());
    // No frame runs in between: the subtitles must be gone as soon as the coroutine has started.
    EXPECT_TRUE(shown.empty());
}
