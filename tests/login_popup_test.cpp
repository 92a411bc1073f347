// Tests the popup that asks how to sign in.
#include "app/ui_login_popup.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "engine/screen.h"
#include "services/platform_manager.h"
#include "started_game.h"
#include "ui/ui_notice.h"
#include "ui/widgets/toggles.h"

// It is kept outside the test so that the sign-in can be ended after the click has returned, as a
// real platform would do.
static PlatformServices::Answer answerSignIn; // the callback that ends the running sign-in

TEST(LoginPopup, TheBackKeyClosesItBeforeThePageBehindIt)
{
    Screen::OpenHeadless();
    StartGame();
    EnterTheLobby();
    Account::i->boolData.Set(Account::KEY_BOOL_TUTORIAL_COMPLETED, true);
    const SceneObject& page = *UI::OpenUI("Windows", "UISettingsWindow")->Child("Account");
    FrameLoop::Steps(2);
    page.Get<UIToggleThis>()->Enable();
    UI::OpenUI("Popups", "UILoginPopup");
    // The value is the state expected after each press: the first closes the popup and leaves the
    // page open, the second closes the page.
    for (const bool isPageOpen : {true, false}) {
        Input::PressKey(Input::backKey);
        FrameLoop::Steps(2);
        EXPECT_FALSE(UI::Find("UILoginPopup"));
        EXPECT_EQ(page.isActive(), isPageOpen);
    }
}

TEST(LoginPopup, SavesWhetherThePlayerSignedInOrIsAGuest)
{
    StartGame();
    const auto open = [] { return UI::Open<UILoginPopup>("Popups"); };
    open()->OnClick_GuestButton();
    EXPECT_EQ(Preferences::Int("SocialMode"), 1);
    // Returning true means that the sign-in has started. Its result arrives later through the
    // answer.
    PlatformServices::SignIn = [](PlatformServices::Answer answer) {
        answerSignIn = std::move(answer);
        return true;
    };
    // Success comes first and saves 2, so the failure after it has to write 1 itself to pass.
    for (const bool success : {true, false}) {
        open()->OnClick_LoginButton();
        answerSignIn(success, "");
        EXPECT_EQ(Preferences::Int("SocialMode"), success ? 2 : 1);
    }
    // Neither a guest (1) nor signed in (2), so the 1 expected below can only come from the failed
    // sign-in.
    Preferences::SetInt("SocialMode", 0);
    open()->OnClick_LoginButton();
    answerSignIn(false, PlatformController::ofLaterVersion);
    EXPECT_EQ(Preferences::Int("SocialMode"), 1);
    EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("Account_Notice_LATER"));
    // Here the answer is never called. The popup has to finish on the returned false alone, and
    // must close as well.
    PlatformServices::SignIn = [](PlatformServices::Answer) { return false; };
    open()->OnClick_LoginButton();
    EXPECT_EQ(Preferences::Int("SocialMode"), 1) << "must stay a guest if the sign-in can't start";
    FrameLoop::Steps(2);
    EXPECT_FALSE(UI::Find("UILoginPopup"));
}
