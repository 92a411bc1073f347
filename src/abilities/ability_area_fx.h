// Plays the ground particles of an ability, scaled to its splash area. Their templates are drawn for a radius of 1 m:
// those for cones point forwards, and those for bands span the whole battlefield.
#pragma once

#include "common/fx_attachment.h"
#include "engine/geometry.h"

class Ability;

struct AbilityAreaFx {
    static void Play(const Ability& ability, Vector3 place, const FXAttachment& effect);
    // Returns the radius of the splash area in metres, or 1 if the ability has no splash.
    static float Reach(const Ability& ability);
};
