/*
 * Destroys its object on waking, or shows it according to the debug preference.
 */
#include "ui/developers_only.h"

#include "common/app_preferences.h"

DEFINE_CLASS(DevelopersOnly)

#ifdef FOR_DEVELOPERS
bool DevelopersOnly::isPlayersBuild = false;
#else
// A build counts as a players' build unless FOR_DEVELOPERS is defined.
bool DevelopersOnly::isPlayersBuild = true;
#endif

void DevelopersOnly::OnWake()
{
    if (isPlayersBuild)
        Destroy(object());
    else
        object().SetActive(AppPreferences::debugMode());
}
