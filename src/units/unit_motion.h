// How a unit plays a motion: the animator state and its duration, which abilities its hit events fire, and how the unit
// moves meanwhile.
// An empty motion does nothing.
#pragma once

#include "core/figure_enums.h"
#include "engine/fields.h"

#include <string>

struct UnitMotion {
    std::string state;  // the animator state to play
    float duration = 0; // seconds; the clip is sped up or slowed down to fit
    MotionAbilityType ability = MotionAbilityType::None;
    PivotName muzzle = PivotName::HUD; // the point of the body from which projectiles start
    MotionMoveType movement = MotionMoveType::None;
    float movementSpeedFactor = 0, rotationSpeedFactor = 0;

    FIELDS(state, duration, ability, muzzle, movement, movementSpeedFactor, rotationSpeedFactor)
    bool operator==(const UnitMotion&) const = default;
};
