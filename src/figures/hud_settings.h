// The looks of what the battle shows above and around its figures.
#pragma once

#include "data/world_settings.h"
#include "figures/fx_attachment.h"

class HudSettings : public WorldSettingsOf<HudSettings> {
    CLASS(HudSettings, WorldSettings)
    FIELDS(stateParticle)

    std::vector<FXAttachment> stateParticle; // shown at a figure while it is in the state
};
