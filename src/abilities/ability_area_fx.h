// Plays the ground particles of an ability, scaled to its splash area. Their templates are drawn for a radius of 1 m.
// Templates for cones point forwards. Templates for bands are as long as the battlefield, and only their width is
// scaled.
#pragma once

#include "common/fx_attachment.h"
#include "engine/geometry.h"

class Ability;

struct AbilityAreaFx {
    static void Play(const Ability& ability, Vector3 place, const FXAttachment& effect);
    // Returns the radius of the splash area in metres, or 1 if the ability has no splash.
    static float Reach(const Ability& ability);
};
