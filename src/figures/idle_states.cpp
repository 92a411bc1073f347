/*
 * Lets a figure wait at its post, walk back to it or play a single clip. Idle and Move hand over
 * to each other: Idle starts the walk after the figure has been away for long enough, and Move
 * returns to Idle once the post is near. Both compare the distance that the target control keeps,
 * so they aim at the post on entry. The clip states clear the target instead and end in Idle.
 */
#include "figures/idle_states.h"

#include "common/battle_settings.h"
#include "common/clock.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "figures/speed_control.h"
#include "units/unit.h"

namespace {
bool IsAwayFromPost(const Unit& unit)
{
    // Both sides are squared metres: a tolerance of 0.25 lets the unit stand up to 0.5 metres
    // away.
    return unit.target->sqrtDistance() > BattleSettings::i->positionHoldDistanceTolerance;
}
}

UnitMotion IdleState::GetAnimatorState() const
{
    return unit().motion().idle;
}

void IdleState::OnEnter()
{
    // Replaces a unit as target. Without a post, SetPivot ignores the call and the old target
    // stays.
    unit().target->SetPivot(unit().destinationPivot);
    PlayMotion();
    yieldDuration = 0;
    UpdateMovement(0);
}

void IdleState::OnStay()
{
    // Without a target, a unit that is still outside the battlefield would stay there: send it to its post.
    FigureTargetControl& target = *unit().target;
    if (!target.entity() && !target.pivot()) target.SetPivot(unit().destinationPivot);
    if (figure().speedControl->movementSpeedBase() > 0 && IsAwayFromPost(unit())) {
        // The time is tested before it grows. With a limit of 0.5 and frames of 0.25 seconds, two
        // frames fill it and the third starts the walk. Time near the post doesn't reset it.
        if (yieldDuration >= BattleSettings::i->idleStateYieldDuration) return Go(FigureStateID::Move);
        yieldDuration += CLOCK::i->deltaTime();
    }
    UpdateMovement(0);
}

UnitMotion MoveState::GetAnimatorState() const
{
    return unit().motion().move;
}

void MoveState::OnEnter()
{
    unit().target->SetPivot(unit().destinationPivot);
    PlayMotion();
    UpdateMovement(0);
}

void MoveState::OnStay()
{
    if (IsAwayFromPost(unit())) return UpdateMovement(0);
    // Closes the gap that the tolerance leaves, so small errors don't add up over several walks.
    if (unit().destinationPivot) figure().object().SetWorldPosition(unit().destinationPivot->WorldPosition());
    if (unit().startPivot) figure().object().SetWorldRotation(unit().startPivot->WorldRotation());
    Go(FigureStateID::Idle);
}

UnitMotion MotionState::GetAnimatorState() const
{
    return ClipMotion(EnumName(figureStateID()));
}

void MotionState::OnEnter()
{
    // Also ends a taunt, so the clip isn't played towards a target.
    unit().target->Reset();
    FXControl::ApplyFX(*figure().attachmentControl, fx().start);
    PlayMotion();
    UpdateMovement();
}

void MotionState::OnMotionEnd()
{
    FXControl::ApplyFX(*figure().attachmentControl, fx().end);
    // Effects come first, because Go may leave this state at once.
    Go(FigureStateID::Idle);
}

void MotionState::OnMotionHit()
{
    FXControl::ApplyFX(*figure().attachmentControl, fx().hit);
}

const FXSequence& MotionState::fx() const
{
    // Static because the method returns a reference. `Appear` gets this empty sequence.
    static const FXSequence nothing;
    if (figureStateID() == FigureStateID::Enter) return unit().fx().enter;
    return figureStateID() == FigureStateID::Spawn ? unit().fx().spawn : nothing;
}
