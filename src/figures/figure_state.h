// What a figure does at the moment. All states share how they are paid for, how skills and attacks begin
// and how a living unit regenerates; each adds what is its own.
#pragma once

#include "figures/finite_state_machine.h"
#include "units/animator_state.h"

class Ability;
class Figure;
class FigureStateMachine;
class Unit;
struct AnimationEvent;

class FigureState : public FiniteState<FigureStateMachine> {
public:
    explicit FigureState(FigureStateID id) : id(id) {}

    // --- what the state allows
    FigureStateID figureStateID() const { return id; }
    int stateID() const override { return static_cast<int>(id); }
    bool isLiveState() const;       // the unit lives and can be a target
    bool isPausedState() const;     // the body stands still in time
    bool isAttackableState() const; // an attack may begin
    bool isCastableState() const;   // a skill may begin
    CostConsumeState costConsumeState() const;
    StateAbilityType stateAbilityType() const; // what it pays for
    // How far from its target the figure stops, beside the radii of both.
    virtual float baseStoppingDistance() const { return 0; }

    // Its motion, as it was when the machine began.
    const UnitMotion& animatorState() const { return motion; }

    // --- skills and attacks
    // Whether the unit's skill is ready and may begin here.
    bool CheckCastable() const;
    // Looks for a target and begins the skill; false when there is none to reach.
    bool CastSkill();
    // The same for units that cast by themselves.
    bool TryCastSkill();
    bool TryCastAttack();

    // --- told by the machine and by the body's animator
    void Activate() final;
    void Deactivate() final {}
    void Enter() final;
    void Stay() final;
    void Exit() final;
    void OnMotionHit(const AnimationEvent& event);
    virtual void OnMotionEnd() {}

protected:
    virtual UnitMotion GetAnimatorState() const = 0;
    virtual void OnEnter() = 0;
    virtual void OnStay() {}
    virtual void OnExit() {}
    virtual void OnMotionHit() {}

    Figure& figure() const;
    Unit& unit() const;
    // The body's clip of this name at its own speed, standing.
    UnitMotion ClipMotion(std::string_view clip) const;
    bool HasTargetFor(const Ability& ability) const; // it aims at a unit that suits the ability
    static bool isBattleOver();                      // nobody strikes or heals behind the result
    void Go(FigureStateID next) const;
    void PlayMotion(bool forceStart = false) const;
    // Walks towards the target, or stands when the motion doesn't walk.
    void UpdateMovement() const;
    void UpdateMovement(float stoppingDistance) const;

private:
    bool TryAbilityCostConsume() const;
    // Whether there is a target for the ability: the one that it has or another in sight.
    bool FindTarget(Ability& ability) const;
    bool isOutOfReach(const Ability& ability) const; // and the figure can't walk
    void Regenerate();

    const FigureStateID id;
    UnitMotion motion;
    float regenerationTimer = 0; // seconds towards the next tick
};
