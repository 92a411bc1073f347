// The states of a unit's basic attack. The unit walks into range, waits until the attack is ready and strikes, again
// and again until it has no target.
#pragma once

#include "figures/ability_states.h"

// Goes on to `Attack_IDLE` if there is a target that the unit can reach, otherwise back to `Idle`.
class AttackState_START : public AbilityState {
public:
    AttackState_START() : AbilityState(FigureStateID::Attack_START) {}
    float baseStoppingDistance() const override { return reach(); }

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
};

// Stands before the target until the attack is ready.
class AttackState_IDLE : public ApproachState {
public:
    AttackState_IDLE() : ApproachState(FigureStateID::Attack_IDLE) {}
    float baseStoppingDistance() const override { return _stoppingDistance; }

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnStay() override;

    float _stoppingDistance = 0;
};

class AttackState_MOVE : public WalkState {
public:
    AttackState_MOVE() : WalkState(FigureStateID::Attack_MOVE) {}

private:
    void OnStay() override;
};

class AttackState_HIT : public HitState {
public:
    AttackState_HIT() : HitState(FigureStateID::Attack_HIT, FigureStateID::Attack_START) {}
};
