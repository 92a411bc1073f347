// The tuning values of the battle.
#pragma once

#include "core/ranges.h"
#include "data/world_settings.h"

class BattleSettings : public WorldSettingsOf<BattleSettings> {
    CLASS(BattleSettings, WorldSettings)
    FIELDS(slowEffectTimescale, boostModeTimescale, clampData)

    // Between these every unit's final speed and resistances stay.
    struct UnitPropertyClampData {
        FIELDS(speed, resistance)
        MinMaxFloat speed, resistance;
    };

    float slowEffectTimescale = 0.3f; // the battle's speed while the player aims a skill
    float boostModeTimescale = 2;     // and while the player has the boost on
    UnitPropertyClampData clampData;
};
