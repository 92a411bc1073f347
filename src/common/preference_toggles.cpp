/*
 * Defines the toggle classes, whose shared logic is in PreferenceToggle.
 */
#include "common/preference_toggles.h"

DEFINE_CLASS(ToggleableData)
DEFINE_CLASS(MusicToggle)
DEFINE_CLASS(SoundToggle)
DEFINE_CLASS(ScreenSaverToggle)
DEFINE_CLASS(PowerSaverToggle)
