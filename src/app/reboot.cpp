/*
 * Shows the reason for the restart, leaves it up for secondsToRead, then flushes the preferences
 * and restarts the application. RebootAction only asks, and passes APP::Reboot as the answer's
 * callback.
 */
#include "app/reboot.h"

#include "app/app.h"
#include "common/translation.h"
#include "engine/application.h"
#include "engine/preferences.h"
#include "services/cloud_account.h"
#include "ui/ui_default_confirm.h"

DEFINE_CLASS(Reboot)
DEFINE_CLASS(RebootAction)

void Reboot::OnWake()
{
    if (reason) reason->term = CloudAccount::restartReason;
    CallLater(secondsToRead, [this] { Restart(); });
}

void Reboot::Restart()
{
    // Flushed before the process is replaced, because unsaved values would go with it.
    Preferences::Flush();
    CallLater(0.1f, [this] { RestartAppForAOS(); });
}

void Reboot::RestartAppForAOS()
{
    Application::Restart();
}

void RebootAction::Execute()
{
    UIDefaultConfirm::AskInBattle(Translation::Get("Settings_Restart"), &APP::Reboot);
}
