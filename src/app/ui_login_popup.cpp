/*
 * Turns the player's choice into a call: login goes through a confirmation to APP::SetLogin, while
 * guest play stores Platform::Guest as the social mode. Either button closes the popup.
 */
#include "app/ui_login_popup.h"

#include "account/account.h"
#include "app/app.h"
#include "common/translation.h"
#include "services/platform_manager.h"
#include "ui/ui_default_confirm.h"

DEFINE_CLASS(UILoginPopup)

void UILoginPopup::OnClick_LoginButton()
{
    if (APP::i) UIDefaultConfirm::AskInBattle(Translation::Get("Account_Login"), Bind<&APP::SetLogin>(APP::i));
    Destroy(object());
}

void UILoginPopup::OnClick_GuestButton()
{
    Account::ChangeSocialMode(static_cast<int>(Platform::Guest));
    Destroy(object());
}
