#include "app/reboot.h"

#include "platform/application.h"
#include "platform/preferences.h"

DEFINE_CLASS(Reboot)

void Reboot::Restart()
{
    Preferences::Flush();
    CallLater(0.1f, [this] { RestartAppForAOS(); });
}

void Reboot::RestartAppForAOS()
{
    Application::Restart();
}
