// A unit's skill: it goes near enough, casts and returns to `Idle`. The player may have aimed it at a point.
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

// Skills always hit a point, never a unit itself.
class SkillState_HIT : public HitState {
public:
    SkillState_HIT() : HitState(FigureStateID::Skill_HIT, FigureStateID::Idle) {}

private:
    void OnStrike() override;
    void DeliverHit(Ability& ability) const override;
};
