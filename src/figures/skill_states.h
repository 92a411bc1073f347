// The states of a unit's skill: the unit walks into range, casts and returns to `Idle`. A skill that the player has
// aimed can have a point as its target instead of a unit.
#pragma once

#include "figures/ability_states.h"

class SkillState_START : public AbilityState {
public:
    SkillState_START() : AbilityState(FigureStateID::Skill_START) {}

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
};

class SkillState_MOVE : public WalkState {
public:
    SkillState_MOVE() : WalkState(FigureStateID::Skill_MOVE) {}

private:
    void OnStay() override;
};

// Skills always hit a position: that of the target or, if they work around the caster, the caster's own.
class SkillState_HIT : public HitState {
public:
    SkillState_HIT() : HitState(FigureStateID::Skill_HIT, FigureStateID::Idle) {}

private:
    void OnStrike() override;
    void DeliverHit(Ability& ability) const override;
};
