// Settings for the tint of a unit's body under each condition.
#pragma once

#include "core/figure_enums.h"
#include "data/world_settings.h"

// The initial values below apply to a plain instance; MaterialControl copies the chosen colour and
// intensity into the materials.
class FigureStateColors : public WorldSettingsOf<FigureStateColors> {
    CLASS(FigureStateColors, WorldSettings)
    FIELDS(stucked, focused, stonized, frozen, sentenced, chilling, burning, poisoned, berserked, invisible)

    struct Context {
        FIELDS(color, intensity)
        Color color;
        float intensity = 0;
    };
    // Shares its white with `frozen` and `chilling`; only the intensity separates them: 1, 0.5 and
    // 0.3.
    Context stucked{{1, 1, 1, 1}, 1};
    Context focused{{1, 0, 0, 1}, 0.9f};
    Context stonized{{0.5f, 0.5f, 0.5f, 1}, 0.7f};
    Context frozen{{1, 1, 1, 1}, 0.5f};
    Context sentenced{{0, 0, 0, 1}, 0.5f};
    Context chilling{{1, 1, 1, 1}, 0.3f};
    // Green and blue are byte fractions: 235 / 255 = 0.92156863 and 4 / 255 = 0.015686275.
    Context burning{{1, 0.92156863f, 0.015686275f, 1}, 0.5f};
    Context poisoned{{0, 1, 0, 1}, 0.5f};
    // Same red as `focused`, but weaker: 0.5 against 0.9.
    Context berserked{{1, 0, 0, 1}, 0.5f};
    Context invisible{{0, 0, 1, 1}, 0.9f};

    const Context* Find(SkinStateName state) const; // `nullptr` for `Normal`
};
