#include "app/reboot.h"

#include "app/app.h"
#include "platform/application.h"
#include "platform/preferences.h"

DEFINE_CLASS(Reboot)
DEFINE_CLASS(RebootAction)

void Reboot::Restart()
{
    Preferences::Flush();
    CallLater(0.1f, [this] { RestartAppForAOS(); });
}

void Reboot::RestartAppForAOS()
{
    Application::Restart();
}

void RebootAction::Execute()
{
    APP::Reboot();
}
