// Steers and turns figures as their motions say.
#pragma once

#include "engine/geometry.h"
#include "units/animator_state.h"

class Figure;

struct FigureMovementControl {
    // Towards the unit's target when the motion walks, else the figure stops. What has no agent stays.
    static void UpdateMovement(Figure& figure, const UnitMotion& motion, float stoppingDistance);
    // An instant motion puts there what has no agent, too.
    static void MoveToTargetPosition(Figure& figure, const UnitMotion& motion, float stoppingDistance);
    static void StopMoveToTargetPosition(Figure& figure);
};

struct FigureDirectionControl {
    // Turns the body; of one with a head that turns by itself only the head.
    static void LookAtTargetPosition(Figure& figure, Vector3 point);
};
