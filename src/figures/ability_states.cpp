/*
 * Brings a unit to its target and lets it strike with its attack or skill. The state's id selects
 * between the two, and the motion being played selects what a hit fires: that ability, its special
 * variant, or the unit's idle or move abilities. WalkState measures progress to notice that a
 * figure is blocked, while HitState counts hits to know when to move on.
 */
#include "figures/ability_states.h"

#include "abilities/ability.h"
#include "abilities/ability_delivery.h"
#include "engine/collider.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_hooks.h"
#include "figures/figure_movement_control.h"
#include "figures/figure_target_control.h"
#include "figures/speed_control.h"
#include "units/unit.h"

bool AbilityState::isSkill() const
{
    // Relies on the order of FigureStateID: every id from Skill_START on counts as a skill state.
    return figureStateID() >= FigureStateID::Skill_START;
}

Ability* AbilityState::ability() const
{
    return isSkill() ? unit().ability.skill : unit().ability.attack;
}

float AbilityState::reach() const
{
    // Needs an ability, which CanEnter() checks. A maximum range of 5 and a radius of 0.5 give
    // 5.5.
    return ability()->main.range.max + figure().box->radius;
}

bool AbilityState::isTargetInRange() const
{
    return unit().target->CheckTargetInRange(*ability());
}

void AbilityState::FaceTarget() const
{
    FigureDirectionControl::LookAtTargetPosition(figure(), unit().target->position());
}

Ability* AbilityState::MotionAbility() const
{
    if (animatorState().ability == MotionAbilityType::Self) return ability();
    if (animatorState().ability != MotionAbilityType::Special) return nullptr;
    return isSkill() ? unit().ability.skillSpecial : unit().ability.attackSpecial;
}

Ability* AbilityState::HitAbility() const
{
    if (animatorState().ability == MotionAbilityType::Idle) unit().onIdle->ForceExecuteAbility();
    if (animatorState().ability == MotionAbilityType::Move) unit().onMove->ForceExecuteAbility();
    return MotionAbility();
}

SceneObject* AbilityState::muzzle() const
{
    return figure().attachmentControl->FindPivot(animatorState().muzzle);
}

void AbilityState::Deliver(Ability& fired) const
{
    // Blindness stops attacks only; skills are still delivered.
    if (fired.isAttack() && unit().isBlind.isTrue()) return; // the unit was blinded after the motion had begun
    if (HasTargetFor(fired))
        AbilityDelivery::Execute(fired, muzzle(), *unit().target->entity());
    else
        AbilityDelivery::Execute(fired, muzzle(), unit().target->position());
}

void ApproachState::OnMotionHit()
{
    if (Ability* fired = HitAbility()) Deliver(*fired);
}

UnitMotion WalkState::GetAnimatorState() const
{
    return ability() ? ability()->motion.move : UnitMotion();
}

bool WalkState::isStuck() const
{
    static constexpr float patience = 1.5f; // seconds without progress after which the figure is stuck
    // A figure that stands within range makes no progress either, but isn't stuck.
    if (isTargetInRange()) return false;
    return sinceLastStep > patience || (figure().speedControl->movementSpeed() <= 0 && isTargetValid());
}

void WalkState::WatchProgress()
{
    static constexpr float step = 0.1f; // metres that count as progress
    sinceLastStep += figure().timeline->deltaTime();
    // Measures from the last place of progress, not from the previous frame, so that slow steps
    // add up: at 0.04 metres a frame in a straight line, the third frame reaches 0.12 and counts.
    if ((figure().position() - lastPlace).Length() < step) return;
    lastPlace = figure().position();
    sinceLastStep = 0;
}

void WalkState::OnEnter()
{
    lastPlace = figure().position();
    sinceLastStep = 0;
    PlayMotion();
    UpdateMovement();
    // The clock has just been reset, so only a figure without speed, whose valid target is out of
    // range, goes idle here.
    if (isStuck()) Go(FigureStateID::Idle);
}

UnitMotion HitState::GetAnimatorState() const
{
    return ability() ? ability()->motion.hit : UnitMotion();
}

void HitState::OnEnter()
{
    // Asks MotionAbility() instead of HitAbility(), which would already fire idle or move
    // abilities.
    const Ability* fired = MotionAbility();
    remainRepeatCount = fired ? fired->repeatCount() : 0;
    isOver = false;
    // A skill may target its caster, who can't turn towards itself.
    if (!isSkill() || (unit().target->entity() && unit().target->entity() != &unit())) FaceTarget();
    PlayMotion();
    OnStrike();
    UpdateMovement();
}

void HitState::OnMotionHit()
{
    Ability* fired = HitAbility();
    if (!fired) return;
    DeliverHit(*fired);
    // With a repeat count of 3, the hits leave 2, 1 and 0, and the third sets `isOver`. The state
    // itself changes only when the motion ends, so the last strike plays out.
    if (--remainRepeatCount <= 0) isOver = true;
}

void HitState::OnMotionEnd()
{
    if (isOver) return Go(next);
    PlayMotion(true);
    OnStrike();
}
