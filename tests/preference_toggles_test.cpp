// Tests the player's settings: their defaults, that a change takes effect immediately, and that it is saved.
#include "common/app_preferences.h"
#include "common/preference_toggles.h"
#include "common/translation.h"
#include "common/translation_label.h"
#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "engine/widgets/label.h"
#include "ui/ui_action.h"
#include "ui/ui_cancelable.h"
#include "ui/ui_screen_saver.h"

#include <gtest/gtest.h>

namespace {
// Each test starts from a scene with a Trigger, the installed power settings and newly initialized
// preferences. It then changes a setting through a toggle asset, an action asset or a direct call,
// and looks for the effect where the player would notice it: in the sound, the frame rate, a label
// or the screen saver. Where saving matters, the stored preference is read as well.
class PreferenceToggles : public testing::Test {
protected:
    void SetUp() override
    {
        SceneObject::Create("Trigger").Add<Trigger>();
        FrameLoop::StartCoroutine(
            WorldSettings::Install({dynamic_cast<WorldSettings*>(Resources::LoadAsset("Settings/PowerSettings"))}));
        AppPreferences::InitializePreferences();
    }
    static ToggleableData& Find(const std::string& name)
    {
        // The cast is to a reference, so an asset of another type ends the test with
        // std::bad_cast.
        return dynamic_cast<ToggleableData&>(*Resources::LoadAsset("Toggles/" + name));
    }
};
}

TEST_F(PreferenceToggles, HaveTheirDefaultsAfterTheFirstStart)
{
    const std::pair<const char*, int> numbers[] = {
        {"DebugMode", 0}, {"UseMusic", 1}, {"UseSound", 1}, {"UseScreensaver", 0}, {"UsePowersaver", 0}};
    // The fallback -1 differs from all expected values, so a key that was never stored can't pass
    // as a default of 0.
    for (const auto& [key, value] : numbers) EXPECT_EQ(Preferences::Int(key, -1), value) << key;
    EXPECT_EQ(Preferences::Text("Language"), "Chinese (Simplified)");
    EXPECT_EQ(Preferences::Text("TitleCutscene"), "UITitleCutscene_001");
}

TEST_F(PreferenceToggles, TakeEffectImmediatelyAndAreSaved)
{
    // Toggle() returns the new state. Music starts switched on, so the first call gives false.
    EXPECT_FALSE(Find("Music").Toggle());
    EXPECT_TRUE(Sound::isMusicMuted());
    EXPECT_FALSE(Find("Sound").Toggle());
    EXPECT_TRUE(Sound::areSoundsMuted());
    EXPECT_TRUE(Find("Sound").Toggle());
    EXPECT_FALSE(Sound::areSoundsMuted());
    EXPECT_TRUE(Find("PowerSaver").Toggle());
    EXPECT_EQ(Application::frameRate, PowerSettings::i->quality.powerSaver.targetFrameRate);

    Preferences::Flush();
    Preferences::Load();
    // Unmuting by hand removes what the toggle did above. If the music is muted afterwards, that
    // can only come from the saved setting.
    Sound::MuteMusic(false);
    AppPreferences::InitializePreferences();
    EXPECT_TRUE(Sound::isMusicMuted());
    EXPECT_TRUE(AppPreferences::usePowerSaver());
}

TEST_F(PreferenceToggles, ChangingTheLanguageTranslatesLabels)
{
    SceneObject& object = SceneObject::Create("Yes");
    auto& label = object.Add<Label>();
    object.SetActive(false);
    // The object is inactive while the binder is added, so that the key is already set when the
    // binder becomes active.
    auto& binder = object.Add<Translation_Label>();
    binder.translationKey = "Common_Yes";
    object.SetActive(true);
    EXPECT_EQ(label.text, "确定");
    dynamic_cast<UIAction&>(*Resources::LoadAsset("Actions/ChangeLanguage")).Execute();
    EXPECT_EQ(label.text, "Yes");
    EXPECT_EQ(Preferences::Text("Language"), "English");
    // An unknown language must be ignored and must not replace the stored one.
    AppPreferences::SetLanguage("Unheard of");
    EXPECT_EQ(Preferences::Text("Language"), "English");
}

TEST_F(PreferenceToggles, ALabelKeepsItsTermThoughAnotherHasTheSameText)
{
    auto& label = SceneObject::Create("Battle").Add<Label>();
    label.term = "Menu_Battle";
    FrameLoop::Step(0.02f);
    ASSERT_EQ(Translation::Get("Map_Play"), label.text) << "both terms must be 出战 for this test";
    AppPreferences::SetLanguage("English");
    // The two terms share their Chinese text, so only the term can lead to the right translation,
    // not the text.
    EXPECT_EQ(label.text, "Battle");
}

TEST_F(PreferenceToggles, TheScreenSaverShowsAfterALongTimeWithoutInput)
{
    Screen::OpenHeadless();
    UIScreenSaver::SetEnabled(true);
    UIScreenSaver::SetEnabled(true);
    ASSERT_TRUE(UIScreenSaver::instance);
    const SceneObject& night = *SceneObject::Find("UIScreenSaver")->Child("Night");
    FrameLoop::Steps(100, 1);
    // The tap restarts the wait. After the next 100 seconds, 200 have passed in total but only 100
    // since the tap, so the night stays hidden. Another 100 bring it up.
    Input::Tap({0, 0});
    FrameLoop::Steps(100, 1);
    EXPECT_FALSE(night.isActive());
    FrameLoop::Steps(100, 1);
    EXPECT_TRUE(night.isActive());
    EXPECT_TRUE(Screen::SavePicture("pictures/UIScreenSaver.png"));
    Input::Tap({0, 0});
    FrameLoop::Steps(3);
    EXPECT_FALSE(night.isActive());
    FrameLoop::Steps(200, 1);
    ASSERT_TRUE(night.isActive());
    UICancelable::Cancel(); // the back key
    FrameLoop::Steps(3);
    EXPECT_FALSE(night.isActive());

    UIScreenSaver::SetEnabled(false);
    UIScreenSaver::SetEnabled(true);
    FrameLoop::Steps(2);
    EXPECT_TRUE(UIScreenSaver::instance) << "must exist after it was switched off and on in one frame";
    UIScreenSaver::SetEnabled(false);
    FrameLoop::Steps(2);
    EXPECT_FALSE(SceneObject::Find("UIScreenSaver"));
}
