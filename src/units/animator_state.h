// One motion of a unit, an ability or a figure's state. An empty one plays nothing and moves nothing.
#pragma once

#include "core/figure_enums.h"
#include "engine/fields.h"

#include <string>

struct UnitMotion {
    std::string state;  // the animator's state, which is also the clip's name
    float duration = 0; // seconds that one play lasts
    MotionAbilityType ability = MotionAbilityType::None;
    PivotName muzzle = PivotName::HUD; // where its hits leave
    MotionMoveType movement = MotionMoveType::None;
    float movementSpeedFactor = 0, rotationSpeedFactor = 0;

    FIELDS(state, duration, ability, muzzle, movement, movementSpeedFactor, rotationSpeedFactor)
    bool operator==(const UnitMotion&) const = default;
};
