// Settings that can be switched on and off. A switch in the settings window refers to one of them by its asset, such as
// "Toggles/Music".
#pragma once

#include "common/app_preferences.h"
#include "engine/data_asset.h"

class ToggleableData : public DataAsset {
    CLASS(ToggleableData, DataAsset)

    virtual bool Get() = 0;
    virtual bool Toggle() = 0; // returns the new state
};

// `isOn` reads the preference, and `Set` saves it.
template <bool (*isOn)(), void (*Set)(bool)>
class PreferenceToggle : public ToggleableData {
public:
    bool Get() override { return isOn(); }
    bool Toggle() override
    {
        Set(!isOn());
        return isOn();
    }
};

class MusicToggle : public PreferenceToggle<&AppPreferences::useMusic, &AppPreferences::SetUseMusic> {
    CLASS(MusicToggle, ToggleableData)
};

class SoundToggle : public PreferenceToggle<&AppPreferences::useSound, &AppPreferences::SetUseSound> {
    CLASS(SoundToggle, ToggleableData)
};

class ScreenSaverToggle : public PreferenceToggle<&AppPreferences::useScreenSaver, &AppPreferences::SetUseScreenSaver> {
    CLASS(ScreenSaverToggle, ToggleableData)
};

class PowerSaverToggle : public PreferenceToggle<&AppPreferences::usePowerSaver, &AppPreferences::SetUsePowerSaver> {
    CLASS(PowerSaverToggle, ToggleableData)
};
