// The choices that a switch of the settings window turns on and off. A switch names one as its asset,
// such as "Toggles/Music".
#pragma once

#include "platform/data_asset.h"

class ToggleableData : public DataAsset {
    CLASS(ToggleableData, DataAsset)

    virtual bool Get() = 0;
    virtual bool Toggle() = 0; // the new state
};

class MusicToggle : public ToggleableData {
    CLASS(MusicToggle, ToggleableData)
    bool Get() override;
    bool Toggle() override;
};

class SoundToggle : public ToggleableData {
    CLASS(SoundToggle, ToggleableData)
    bool Get() override;
    bool Toggle() override;
};

class ScreenSaverToggle : public ToggleableData {
    CLASS(ScreenSaverToggle, ToggleableData)
    bool Get() override;
    bool Toggle() override;
};

class PowerSaverToggle : public ToggleableData {
    CLASS(PowerSaverToggle, ToggleableData)
    bool Get() override;
    bool Toggle() override;
};
