/*
 * Runs one-step requests for buttons, where the two platform actions share a sign-in check and the
 * others act at once.
 */
#include "ui/ui_actions.h"

#include "common/app_preferences.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "data/account_identity.h"
#include "engine/application.h"
#include "ui/ui_notice.h"

DEFINE_CLASS(OpenURLAction)
DEFINE_CLASS(OpenPlatformAchievementAction)
DEFINE_CLASS(OpenPlatformLeaderboardAction)
DEFINE_CLASS(ChangeLanguageAction)

void OpenURLAction::Execute()
{
    Application::OpenUrl(url);
}

// Takes the request as a function pointer so that both callers share the check. An empty user ID
// counts as signed out, and the request's result is ignored.
static void AskPlatform(bool (*request)())
{
    if (AccountIdentity::localUserID.empty())
        UIDefaultNotice::Play({"Account_Notice_LOGIN_REQUIRED"});
    else
        request();
}

void OpenPlatformAchievementAction::Execute()
{
    AskPlatform(PlatformServices::ShowAchievements);
}

void OpenPlatformLeaderboardAction::Execute()
{
    AskPlatform(PlatformServices::ShowLeaderboard);
}

void ChangeLanguageAction::Execute()
{
    AppPreferences::SetLanguage(Translation::nextLanguage());
}
