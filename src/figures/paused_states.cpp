/*
 * Controls a figure while a condition holds it. PausedState clears the target and plays one
 * motion, while PausedState_PANICKED sends the figure round four points, each 1 away from where
 * the panic began. OnEnter sets that centre and the first point; OnStay moves on when a point is
 * reached or takes too long.
 */
#include "figures/paused_states.h"

#include "common/battle_settings.h"
#include "common/clock.h"
#include "core/collections.h"
#include "figures/figure.h"
#include "figures/figure_movement_control.h"
#include "figures/figure_target_control.h"
#include "units/unit.h"

UnitMotion PausedState::GetAnimatorState() const
{
    const bool isLimp = figureStateID() == FigureStateID::Stunned || figureStateID() == FigureStateID::Shocked;
    return isLimp ? unit().motion().idle : UnitMotion();
}

void PausedState::OnEnter()
{
    unit().target->Reset();
    PlayMotion();
    UpdateMovement();
}

UnitMotion PausedState_PANICKED::GetAnimatorState() const
{
    UnitMotion motion = ClipMotion("Run");
    motion.movement = MotionMoveType::Pathfinder;
    motion.movementSpeedFactor = motion.rotationSpeedFactor = BattleSettings::i->panickedMoveSpeed;
    return motion;
}

void PausedState_PANICKED::RunToWaypoint(std::size_t index)
{
    time = 0;
    waypointIndex = index;
    unit().target->SetPosition(initialPosition + waypointList[index]);
}

void PausedState_PANICKED::OnEnter()
{
    unit().target->Reset(); // otherwise a taunt would draw the figure away
    // The waypoints are offsets from this position, so it must be set before RunToWaypoint.
    initialPosition = unit().position();
    ListExtension::Shuffle(waypointList);
    RunToWaypoint(0);
    PlayMotion();
}

void PausedState_PANICKED::OnStay()
{
    time += CLOCK::i->deltaTime();
    if (time < changeWaypointInterval &&
        unit().target->sqrtDistance() > BattleSettings::i->positionHoldDistanceTolerance)
        // The stopping distance is 0, because no other unit stands at a waypoint.
        FigureMovementControl::MoveToTargetPosition(figure(), animatorState(), 0);
    else
        RunToWaypoint((waypointIndex + 1) % waypointList.size());
}
