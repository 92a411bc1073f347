// Plays the ground particles of an ability, scaled to its splash area. Their templates are drawn for a radius of 1 m:
// those for cones point forwards, and those for bands span the whole battlefield.
#pragma once

#include "common/fx_attachment.h"
#include "engine/geometry.h"

class Ability;

struct AbilityAreaFx {
    static void Play(const Ability& ability, Vector3 place, const FXAttachment& effect);
    // Returns the metres from the centre of the splash area to its edge, or 1 if that is 0.
    static float Reach(const Ability& ability);
};
