// Plays the ground particles of an ability, fitted to its splash area. Their templates are circles, drawn for a radius
// of 1 m. If the ability hits a sector, only this sector of the circle shows. Templates for bands are as long as the
// battlefield, and only their width is scaled.
#pragma once

#include "common/fx_attachment.h"
#include "engine/geometry.h"

class Ability;

struct AbilityAreaFx {
    static void Play(const Ability& ability, Vector3 place, const FXAttachment& effect);
    // Returns the radius of the splash area in metres, or 1 if the ability has no splash.
    static float Reach(const Ability& ability);
};
