// A motion of a unit: which animator state to play and for how long, which ability the clip's hit events fire, and how
// the unit moves meanwhile. A motion without a state does nothing.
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
