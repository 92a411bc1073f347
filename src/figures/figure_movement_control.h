// Moves figures towards their targets, and turns them.
#pragma once

#include "engine/geometry.h"
#include "units/unit_motion.h"

class Figure;

struct FigureMovementControl {
    // Moves the figure towards its unit's target, or stops it if the motion doesn't allow movement. Does nothing for a
    // figure without a navigation agent.
    static void UpdateMovement(Figure& figure, const UnitMotion& motion, float stoppingDistance);
    // Moves the figure towards its unit's target. Without a navigation agent, only MotionMoveType::Instant works, which
    // puts the figure at the target immediately.
    static void MoveToTargetPosition(Figure& figure, const UnitMotion& motion, float stoppingDistance);
    static void StopMoveToTargetPosition(Figure& figure);
};

struct FigureDirectionControl {
    // Turns the figure towards a point. If the body has a separate head, as turrets do, only the head turns.
    static void LookAtTargetPosition(Figure& figure, Vector3 point);
};
