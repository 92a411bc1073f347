/*
 * Fills the version label and the account panel of the settings window in the current language.
 * Both classes write their texts once at the start and again on each change of language. The panel
 * also swaps its signed-in and signed-out views when a login or logout is reported.
 */
#include "screens/lobby/ui_settings_window.h"

#include "common/platform_services.h"
#include "common/translation.h"
#include "core/env.h"
#include "data/account_identity.h"
#include "events/events.h"
#include "services/cloud_account.h"

DEFINE_CLASS(UISettingsWindow)
DEFINE_CLASS(UISettingWindow_AccountPanel)

void UISettingsWindow::OnStartSubRoutine()
{
    Listen(Events::OnLanguageChanged, {.confirm = Bind<&UISettingsWindow::Translate>(this)});
    Translate();
}

void UISettingsWindow::OnEnableSubRoutine()
{
    accountPanel->SetActive(false);
}

void UISettingsWindow::Translate()
{
    versionLabel->text = Translation::Get("SettingsWindow_ApplicationVersion", Env::version);
}

void UISettingWindow_AccountPanel::OnStart()
{
    // The events below report only later changes, so the state at the start is read from the user
    // ID; an empty one counts as signed out.
    UpdateUI(!AccountIdentity::localUserID.empty());
    Listen(Events::AccountLogin, {.confirm = Bind<&UISettingWindow_AccountPanel::OnLogin>(this)});
    Listen(Events::AccountLogout, {.confirm = Bind<&UISettingWindow_AccountPanel::OnLogout>(this)});
    Listen(Events::OnLanguageChanged, {.confirm = Bind<&UISettingWindow_AccountPanel::Translate>(this)});
    Trigger::Register(*this);
}

void UISettingWindow_AccountPanel::OnDestroy()
{
    Trigger::Unregister(*this);
}

void UISettingWindow_AccountPanel::UpdateUI(bool isLoggedIn)
{
    // Must be set before Translate runs, which reads it to decide whether to write the ID and the
    // name.
    onLogin = isLoggedIn;
    onLoginUI->SetActive(isLoggedIn);
    onLogoutUI->SetActive(!isLoggedIn);
    Translate();
}

void UISettingWindow_AccountPanel::Translate()
{
    label_Cloud->text = CloudAccount::DescribeCloud();
    // While signed out, the ID and name labels keep their last texts; the next login rewrites
    // them.
    if (!onLogin) return;
    label_ID->text = Translation::Get("SettingsWindow_AccountUID", AccountIdentity::localUserID);
    label_UserName->text = Translation::Get("SettingsWindow_AccountUsername", PlatformServices::userName);
}
