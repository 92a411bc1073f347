/*
 * Translates a motion's movement type and speed factors into commands for the navigation agent,
 * and aims bodies at a point. UpdateMovement decides between walking and stopping; a motion with a
 * speed factor of 0 stops the figure even if it names a movement type. Both paths set the speeds,
 * so a stopped figure gets them back with the next move.
 */
#include "figures/figure_movement_control.h"

#include "engine/navigation.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "figures/speed_control.h"
#include "units/unit.h"

void FigureMovementControl::UpdateMovement(Figure& figure, const UnitMotion& motion, float stoppingDistance)
{
    if (!figure.pathfinder) return;
    if (motion.movement != MotionMoveType::None && motion.movementSpeedFactor > 0)
        MoveToTargetPosition(figure, motion, stoppingDistance);
    else
        StopMoveToTargetPosition(figure);
}

void FigureMovementControl::MoveToTargetPosition(Figure& figure, const UnitMotion& motion, float stoppingDistance)
{
    if (!figure.unit) return;
    const Vector3 destination = figure.unit->target->position();
    SpeedControl& speed = *figure.speedControl;
    // Factors apply to the base speed, not the current one, so repeated calls don't add up: a base
    // of 3 and a factor of 0.5 give 1.5 each time.
    speed.SetMovementSpeed(speed.movementSpeedBase() * motion.movementSpeedFactor);
    speed.SetRotationSpeed(speed.rotationSpeedBase() * motion.rotationSpeedFactor);
    if (motion.movement == MotionMoveType::Instant) {
        figure.pathfinder ? figure.pathfinder->Warp(destination) : figure.object().SetWorldPosition(destination);
    } else if (motion.movement == MotionMoveType::Pathfinder && figure.pathfinder) {
        figure.pathfinder->SetDestination(destination);
        figure.pathfinder->stoppingDistance = stoppingDistance;
    }
}

void FigureMovementControl::StopMoveToTargetPosition(Figure& figure)
{
    if (!figure.pathfinder) return;
    figure.pathfinder->Warp(figure.position());
    figure.speedControl->SetMovementSpeed(0);
    figure.speedControl->SetRotationSpeed(0);
}

void FigureDirectionControl::LookAtTargetPosition(Figure& figure, Vector3 point)
{
    const auto look = [](SceneObject& object, Vector3 at) {
        // A point at the object's own position gives a zero vector, which has no direction, so the
        // object keeps its facing.
        const Vector3 way = at - object.WorldPosition();
        if (way.LengthSquared() > 0) object.SetForward(way);
    };
    SceneObject* turret = figure.attachmentControl->headHorizontal;
    SceneObject* barrel = figure.attachmentControl->headVertical;
    if (!turret && !barrel) look(figure.object(), {point.x, 0, point.z});
    // Aiming at its own height keeps the turret level; the barrel aims at the point itself and so
    // also tilts.
    if (turret) look(*turret, {point.x, turret->WorldPosition().y, point.z});
    if (barrel) look(*barrel, point);
}
