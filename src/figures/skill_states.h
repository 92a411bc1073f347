// A unit's skill: it goes near enough, casts and returns to `Idle`. The player may have aimed it at a point.
#pragma once

#include "figures/ability_states.h"

class SkillState_START : public AbilityState {
public:
    SkillState_START() : AbilityState(FigureStateID::Skill_START) {}

private:
    AnimatorState GetAnimatorState() const override;
    void OnEnter() override;
};

class SkillState_MOVE : public ApproachState {
public:
    SkillState_MOVE() : ApproachState(FigureStateID::Skill_MOVE) {}

private:
    AnimatorState GetAnimatorState() const override;
    void OnEnter() override;
    void OnStay() override;
    bool isStuck() const; // the target is out of range, and the figure doesn't walk
};

// Skills always hit a point, never a unit itself.
class SkillState_HIT : public HitState {
public:
    SkillState_HIT() : HitState(FigureStateID::Skill_HIT, FigureStateID::Idle) {}

private:
    void OnStrike() override;
    void DeliverHit(Ability& ability) const override;
};
