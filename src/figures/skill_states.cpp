/*
 * Steers a skill from its start to its strike. Skill_START turns the unit to its target and goes
 * straight to Skill_HIT if the target is in range, otherwise to Skill_MOVE, which checks the range
 * at each stay. The ability's flags decide whether the casting effect is applied at the start, at
 * the strike or at both.
 */
#include "figures/skill_states.h"

#include "abilities/ability.h"
#include "abilities/ability_delivery.h"
#include "abilities/ability_fx.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_movement_control.h"
#include "figures/figure_target_control.h"
#include "figures/motion_control.h"
#include "units/unit.h"

namespace {
void ApplyCastingFX(Figure& figure, const Ability& skill)
{
    AttachmentControl& body = *figure.attachmentControl;
    FXControl::ApplyFX(body, skill.fx().casting, body.FindPivot(skill.motion.hit.muzzle));
}
}

UnitMotion SkillState_START::GetAnimatorState() const
{
    return unit().motion().idle;
}

void SkillState_START::OnEnter()
{
    UpdateMovement();
    if (ability()->castingFxOnStart()) ApplyCastingFX(figure(), *ability());
    const Unit* target = unit().target->entity();
    // Without a target unit, or with the caster itself as the target, the figure is not turned
    // here.
    if (target && target != &unit()) FaceTarget();
    Go(isTargetInRange() ? FigureStateID::Skill_HIT : FigureStateID::Skill_MOVE);
}

void SkillState_MOVE::OnStay()
{
    WatchProgress();
    // When the target is defeated, automatic casters give up. A skill that the player has aimed is still cast, at the
    // target's last position.
    if (isStuck() || (unit().isAutoCaster() && !isTargetValid())) return Go(FigureStateID::Idle);
    // This comes after the check for a lost target, so an automatic caster gives up even when in
    // range.
    if (isTargetInRange()) return Go(FigureStateID::Skill_HIT);
    // Until the animator has reached the walking state, the figure gets the movement of its idle
    // motion.
    if (figure().motionControl->IsName(animatorState().state))
        UpdateMovement();
    else
        FigureMovementControl::UpdateMovement(figure(), unit().motion().idle, 0);
}

void SkillState_HIT::OnStrike()
{
    if (ability()->castingFxOnHit()) ApplyCastingFX(figure(), *ability());
}

void SkillState_HIT::DeliverHit(Ability& fired) const
{
    const bool isAroundCaster = fired.splash.origin == SearchOrigin::Self;
    AbilityDelivery::Execute(fired, muzzle(), isAroundCaster ? unit().position() : unit().target->position());
}
