// What attacks and skills have in common: their target, their reach and what the hits of their motions fire.
#pragma once

#include "engine/geometry.h"
#include "figures/figure_state.h"

class AbilityState : public FigureState {
public:
    using FigureState::FigureState;

protected:
    // The attack of an attack's states, the skill of a skill's; none when the unit has none.
    Ability* ability() const;
    bool isSkill() const;
    // Up to which the ability reaches, from the figure's middle.
    float reach() const;

    bool isTargetValid() const { return !isBattleOver() && HasTargetFor(*ability()); }
    bool isTargetInRange() const;
    void FaceTarget() const;

    // The ability itself or its special variant, as the motion says; none for other motions.
    Ability* MotionAbility() const;
    // The same at a hit. Those for idling and moving are fired here.
    Ability* HitAbility() const;
    // At the target, or where it was last.
    void Deliver(Ability& ability) const;
    SceneObject* muzzle() const;
};

// On the way, and while the ability isn't ready: hits of these motions fire, too.
class ApproachState : public AbilityState {
protected:
    using AbilityState::AbilityState;
    void OnMotionHit() override;
};

// Walks until the target is in range, or until it comes no further.
class WalkState : public ApproachState {
protected:
    using ApproachState::ApproachState;

    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    bool isStuck() const; // the target is out of range, and the figure can't get there
    void WatchProgress(); // each frame on the way

private:
    Vector3 lastPlace;       // where it has come to
    float sinceLastStep = 0; // seconds of its own time
};

// Plays the hit motion until all hits are delivered.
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

    virtual void OnStrike() {} // each time the motion begins
    virtual void DeliverHit(Ability& ability) const { Deliver(ability); }

private:
    const FigureStateID next;
    int remainRepeatCount = 0;
    bool isOver = false;
};
