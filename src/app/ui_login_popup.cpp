#include "app/ui_login_popup.h"

#include "account/account.h"
#include "app/app.h"

DEFINE_CLASS(UILoginPopup)

void UILoginPopup::OnClick_LoginButton()
{
    if (APP::i) APP::i->SetLogin();
    Destroy(object());
}

void UILoginPopup::OnClick_GuestButton()
{
    Account::ChangeSocialMode(1);
    Destroy(object());
}
