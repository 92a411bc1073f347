// The settings window with the player's own page, and the question how to sign in.
#include "app/platform_services.h"
#include "platform/preferences.h"
#include "platform/screen.h"
#include "platform/touch.h"
#include "platform/widgets/label.h"
#include "screens/lobby/ui_login_popup.h"
#include "started_game.h"
#include "ui/widgets/toggles.h"

namespace {
PlatformServices::Answer waiting;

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
    EXPECT_EQ(TextOf(window, "Version"), "版本 " + std::string(APP::version));
    page.SetActive(true);
    FrameLoop::Steps(2);
    EXPECT_TRUE(page.Child("SignedOut")->isActive() && !page.Child("SignedIn")->isActive());

    AccountIdentity::localUserID = "u1";
    PlatformServices::userName = "烬火";
    Trigger::i->Report("AccountLogin");
    EXPECT_TRUE(page.Child("SignedIn")->isActive() && !page.Child("SignedOut")->isActive());
    EXPECT_EQ(TextOf(page, "SignedIn/ID"), "编号 u1");
    APP::SetLanguage("English");
    EXPECT_EQ(TextOf(page, "SignedIn/Name"), "Name 烬火");
    EXPECT_EQ(TextOf(window, "Version"), "Version " + std::string(APP::version));
    Trigger::i->Report("AccountLogout");
    EXPECT_TRUE(page.Child("SignedOut")->isActive());
}

TEST(LoginPopup, TheBackKeyClosesItAndNotThePageBehindIt)
{
    Screen::OpenHeadless();
    StartGame();
    EnterTheLobby();
    Account::i->boolData.Set(Account::KEY_BOOL_TUTORIAL_COMPLETED, true);
    const SceneObject& page = *UI::OpenUI("Windows", "UISettingsWindow")->Child("Account");
    FrameLoop::Steps(2);
    page.Get<UIToggleThis>()->Enable();
    UI::OpenUI("Popups", "UILoginPopup");
    for (const bool isPageOpen : {true, false}) {
        Touch::PressKey(Touch::backKey);
        FrameLoop::Steps(2);
        EXPECT_FALSE(UI::Find("UILoginPopup"));
        EXPECT_EQ(page.isActive(), isPageOpen);
    }
}

TEST(LoginPopup, KeepsHowThePlayerSignedIn)
{
    StartGame();
    const auto open = [] { return UI::Open<UILoginPopup>("Popups"); };
    open()->OnClick_GuestButton();
    EXPECT_EQ(Preferences::Int("SocialMode"), 1);
    PlatformServices::SignIn = [](PlatformServices::Answer answer) {
        waiting = std::move(answer);
        return true;
    };
    for (const bool success : {true, false}) {
        open()->OnClick_LoginButton();
        waiting(success, "");
        EXPECT_EQ(Preferences::Int("SocialMode"), success ? 2 : 1);
    }
    PlatformServices::SignIn = [](PlatformServices::Answer) { return false; };
    Preferences::SetInt("SocialMode", 0);
    open()->OnClick_LoginButton();
    EXPECT_EQ(Preferences::Int("SocialMode"), 1) << "refused";
    FrameLoop::Steps(2);
    EXPECT_FALSE(UI::Find("UILoginPopup"));
}
