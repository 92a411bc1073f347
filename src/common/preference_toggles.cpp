#include "common/preference_toggles.h"

#include "common/app_preferences.h"

DEFINE_CLASS(ToggleableData)
DEFINE_CLASS(MusicToggle)
DEFINE_CLASS(SoundToggle)
DEFINE_CLASS(ScreenSaverToggle)
DEFINE_CLASS(PowerSaverToggle)

bool MusicToggle::Get()
{
    return AppPreferences::useMusic();
}
bool MusicToggle::Toggle()
{
    AppPreferences::SetUseMusic(!Get());
    return Get();
}

bool SoundToggle::Get()
{
    return AppPreferences::useSound();
}
bool SoundToggle::Toggle()
{
    AppPreferences::SetUseSound(!Get());
    return Get();
}

bool ScreenSaverToggle::Get()
{
    return AppPreferences::useScreenSaver();
}
bool ScreenSaverToggle::Toggle()
{
    AppPreferences::SetUseScreenSaver(!Get());
    return Get();
}

bool PowerSaverToggle::Get()
{
    return AppPreferences::usePowerSaver();
}
bool PowerSaverToggle::Toggle()
{
    AppPreferences::SetUsePowerSaver(!Get());
    return Get();
}
