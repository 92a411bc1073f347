// The base of all states of a figure, such as `Idle` or `Attack_HIT`. It contains what they share: paying for
// abilities, beginning attacks and skills, and regenerating health.
#pragma once

#include "figures/finite_state_machine.h"
#include "units/unit_motion.h"

class Ability;
class Figure;
class FigureStateMachine;
class Unit;
struct AnimationEvent;

class FigureState : public FiniteState<FigureStateMachine> {
public:
    explicit FigureState(FigureStateID id) : id(id) {}

    // --- properties of the state
    FigureStateID figureStateID() const { return id; }
    int stateID() const override { return static_cast<int>(id); }
    bool isLiveState() const;       // the unit is alive and can be a target
    bool isPausedState() const;     // the body's clock is paused
    bool isAttackableState() const; // the unit can begin an attack
    bool isCastableState() const;   // the unit can begin its skill
    CostConsumeState costConsumeState() const;
    StateAbilityType stateAbilityType() const; // the ability that is paid for when the state is entered
    // Returns how many metres the figure keeps between itself and its target. The radii of the figure and the target
    // are added to this distance.
    virtual float baseStoppingDistance() const { return 0; }

    // Returns the state's motion, which is determined once, when the state machine starts.
    const UnitMotion& animatorState() const { return motion; }

    // --- skills and attacks
    // Returns whether the unit's skill is ready and this state allows it to begin.
    bool CheckCastable() const;
    // Looks for a target and begins the skill. Returns false if the unit can't reach one.
    bool CastSkill();
    // Begins the skill if it is ready and the unit casts automatically. Returns whether it has begun.
    bool TryCastSkill();
    // Begins the attack if there is a target in reach. Returns whether it has begun.
    bool TryCastAttack();

    // --- called by the state machine and the animator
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
    // Returns a motion that plays the body's clip of this name at normal speed, without walking.
    UnitMotion ClipMotion(std::string_view clip) const;
    bool HasTargetFor(const Ability& ability) const; // the current target is valid for the ability
    static bool isBattleOver();                      // the stage is won or lost; no attack or skill begins any more
    void Go(FigureStateID next) const;
    void PlayMotion(bool forceStart = false) const;
    // Walk towards the target, or stop if the state's motion doesn't allow movement.
    void UpdateMovement() const;
    void UpdateMovement(float stoppingDistance) const;

private:
    // Pays for the ability if its cost is due in this state. Returns false if the unit's faction has too little energy,
    // or if the battlefield has no room for the units that the ability summons.
    bool TryAbilityCostConsume() const;
    // Chooses another target in sight if the ability can't be used on the current one. Returns whether the ability can
    // be used on the target now.
    bool FindTarget(Ability& ability) const;
    bool isOutOfReach(const Ability& ability) const; // the target is out of range, and the figure can't walk
    void Regenerate();

    const FigureStateID id;
    UnitMotion motion;
    float regenerationTimer = 0; // seconds spent in this state since the state last regenerated health
};
