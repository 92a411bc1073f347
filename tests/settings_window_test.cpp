// Tests the settings window and its account page.
#include "common/platform_services.h"
#include "core/env.h"
#include "engine/application.h"
#include "engine/input.h"
#include "engine/widgets/label.h"
#include "events/events.h"
#include "stages/stage.h"
#include "started_game.h"
#include "ui/ui_default_confirm.h"

namespace {
// Opens the settings window in a started game and checks how it follows the account, the language
// and a restart. The first test sets the account's data by hand, reports login and logout events,
// and reads the labels and the active halves of the page. The second goes from the lobby into a
// battle, taps Restart and answers the question that appears.
std::string TextOf(const SceneObject& window, const char* path)
{
    return window.Child(path)->Get<Label>()->text;
}
}

TEST(SettingsWindow, ShowsWhoHasSignedIn)
{
    StartGame();
    EnterTheLobby();
    const SceneObject& window = *UI::OpenUI("Windows", "UISettingsWindow");
    FrameLoop::Steps(2);
    SceneObject& page = *window.Child("Account");
    EXPECT_FALSE(page.isActive());
    EXPECT_EQ(TextOf(window, "Version"), "版本 " + std::string(Env::version));
    page.SetActive(true);
    FrameLoop::Steps(2);
    EXPECT_TRUE(page.Child("SignedOut")->isActive() && !page.Child("SignedIn")->isActive());

    // The ID and the name must be set before the event is reported. No frame runs before the
    // checks, so the page has to switch while the event is handled.
    AccountIdentity::localUserID = "u1";
    PlatformServices::userName = "烬火";
    Events::AccountLogin.Report();
    EXPECT_TRUE(page.Child("SignedIn")->isActive() && !page.Child("SignedOut")->isActive());
    EXPECT_EQ(TextOf(page, "SignedIn/ID"), "编号：u1");
    APP::SetLanguage("English");
    EXPECT_EQ(TextOf(page, "SignedIn/Name"), "User name: 烬火");
    EXPECT_EQ(TextOf(window, "Version"), "Version " + std::string(Env::version));
    Events::AccountLogout.Report();
    EXPECT_TRUE(page.Child("SignedOut")->isActive());
}

// A restart loses the battle, and the stage ticket that the player has paid for it.
TEST(SettingsWindow, AsksBeforeARestartThatEndsABattle)
{
    StartGame();
    EnterTheLobby();
    const Ref<Stage> lobby = Stage::current();
    ASSERT_TRUE(Stage::Translate(ContextName::Scenario, StageQuality::Normal, 1));
    // The new stage alone isn't enough: the mask of the change must have finished too, before the
    // window opens and its button is tapped.
    StepUntil([&] { return Stage::current() != lobby && !UIMask::isRunning; });
    const SceneObject& window = *UI::OpenUI("Windows", "UISettingsWindow");
    FrameLoop::Steps(20);
    Input::Tap(*window.Child("Restart"));
    FrameLoop::Steps(20);
    EXPECT_FALSE(Application::isRestarting());
    auto* question = UI::i->object().GetBelow<UIDefaultConfirm>();
    ASSERT_TRUE(question);
    question->OnClick_YES();
    StepUntil([] { return Application::isRestarting(); });
}
