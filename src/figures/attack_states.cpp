/*
 * Decides when a basic attack waits, walks or strikes. The start state checks target and reach
 * once, then idle and move pass control between them as the distance changes, and go on to the hit
 * only with the target in range and CanStrike true. Losing the target, or getting stuck while
 * walking, leads back to `Idle`.
 */
#include "figures/attack_states.h"

#include "abilities/ability.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "figures/speed_control.h"
#include "units/unit.h"

namespace {
// Returns whether the attack is ready. Blind units wait until they can see again.
bool CanStrike(const Ability& ability)
{
    return ability.currentCooltime >= ability.requiredCooltime() && !ability.caster->isBlind.isTrue();
}
}

UnitMotion AttackState_START::GetAnimatorState() const
{
    return unit().motion().idle;
}

void AttackState_START::OnEnter()
{
    UpdateMovement();
    const bool canReach = isTargetInRange() || figure().speedControl->movementSpeedBase() > 0;
    Go(isTargetValid() && canReach ? FigureStateID::Attack_IDLE : FigureStateID::Idle);
}

UnitMotion AttackState_IDLE::GetAnimatorState() const
{
    return ability() ? ability()->motion.idle : UnitMotion();
}

void AttackState_IDLE::OnEnter()
{
    // Fixed for the whole stay in this state: a later change of reach() counts only from the next
    // entry.
    _stoppingDistance = reach();
    PlayMotion();
    UpdateMovement();
}

void AttackState_IDLE::OnStay()
{
    if (!isTargetValid()) return Go(FigureStateID::Idle);
    const bool canStrike = CanStrike(*ability());
    if (isTargetInRange()) {
        if (canStrike) return Go(FigureStateID::Attack_HIT);
    } else {
        if (figure().speedControl->movementSpeedBase() <= 0) return Go(FigureStateID::Idle);
        // A waiting figure ignores small steps of its target, or it would start and stop walking all the time.
        static constexpr float tolerance = 0.3f; // metres
        // A target 0.2 m beyond range leaves a waiting unit standing, one at 0.4 m makes it walk.
        // Once the attack is ready, any distance beyond range makes it walk, since it can't strike
        // from here.
        if (canStrike || unit().target->DistanceBeyondRange(*ability()) > tolerance)
            return Go(FigureStateID::Attack_MOVE);
    }
    FaceTarget();
    UpdateMovement();
}

void AttackState_MOVE::OnStay()
{
    WatchProgress();
    if (isStuck() || !isTargetValid()) return Go(FigureStateID::Idle);
    if (isTargetInRange()) return Go(CanStrike(*ability()) ? FigureStateID::Attack_HIT : FigureStateID::Attack_IDLE);
    UpdateMovement();
}
