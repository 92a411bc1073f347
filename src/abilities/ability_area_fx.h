// Plays what shows on the ground where an ability hits, over the area that it reaches. Such particles are drawn for
// a reach of one metre, sectors ahead of their place and bands across the whole field.
#pragma once

#include "common/fx_attachment.h"
#include "platform/geometry.h"

class Ability;

struct AbilityAreaFx {
    static void Play(const Ability& ability, Vector3 place, const FXAttachment& effect);
    // From the middle of the area to its edge, in metres.
    static float Reach(const Ability& ability);
};
