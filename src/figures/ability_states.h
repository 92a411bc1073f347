// The common part of the states in which a unit uses its attack or its skill: range checks, the way to the target, and
// what happens when a motion hits.
#pragma once

#include "engine/geometry.h"
#include "figures/figure_state.h"

class AbilityState : public FigureState {
public:
    using FigureState::FigureState;
    bool CanEnter() const override { return ability(); }

protected:
    // Returns the unit's attack in attack states and its skill in skill states; `nullptr` if the unit has none.
    Ability* ability() const;
    bool isSkill() const;
    // Returns how many metres the ability reaches from the figure's centre. Doesn't include the target's radius.
    float reach() const;

    bool isTargetValid() const { return !isBattleOver() && HasTargetFor(*ability()); }
    bool isTargetInRange() const;
    void FaceTarget() const;

    // Returns what a hit of the state's motion fires: ability() or its special variant. Returns `nullptr` if the hit
    // fires neither.
    Ability* MotionAbility() const;
    // Called at a hit. Returns MotionAbility(). If the motion fires the unit's idle or move abilities instead, fires
    // those and returns `nullptr`.
    Ability* HitAbility() const;
    // Executes the ability on the target, or at the target's last position if the target is no longer valid.
    void Deliver(Ability& ability) const;
    SceneObject* muzzle() const;
};

// A state before the strike: the figure walks to the target or waits for the ability. If the clip of this state has hit
// events, they fire abilities, too.
class ApproachState : public AbilityState {
protected:
    using AbilityState::AbilityState;
    void OnMotionHit() override;
};

// Walks towards the target. The subclasses decide what follows.
class WalkState : public ApproachState {
protected:
    using ApproachState::ApproachState;

    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    // Returns whether the target is out of range and the figure can't get there: something has blocked the figure for a
    // while, or it has no speed.
    bool isStuck() const;
    void WatchProgress(); // call it each frame; isStuck() needs it

private:
    Vector3 lastPlace;       // the figure's position when it last made progress
    float sinceLastStep = 0; // seconds since it last made progress, on the figure's own clock
};

// Repeats the hit motion until it has hit as often as the ability's `repeatCount` asks, then enters the state `next`.
class HitState : public AbilityState {
public:
    HitState(FigureStateID id, FigureStateID next) : AbilityState(id), next(next) {}
    float baseStoppingDistance() const override { return reach(); }
    void OnMotionEnd() override;

protected:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnStay() override { UpdateMovement(); }
    void OnMotionHit() override;

    virtual void OnStrike() {} // called each time the motion begins
    virtual void DeliverHit(Ability& ability) const { Deliver(ability); }

private:
    const FigureStateID next;
    int remainRepeatCount = 0;
    bool isOver = false;
};
