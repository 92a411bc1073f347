// The last states of a figure, `Retire` and `Surrender`, and `Cinematic`, in which other code moves it.
#pragma once

#include "figures/figure_state.h"

// A state that a figure never leaves: the body dissolves, then the unit is deactivated.
class FadeState : public FigureState {
public:
    using FigureState::FigureState;

protected:
    void OnEnter() override;
    void OnStay() override;
    // Returns whether the body may dissolve now.
    virtual bool isReadyToDissolve() const = 0;
    virtual void OnDissolved() {}

private:
    bool isDissolving = false;
    float dissolveDelta = 1; // how much of the body is left; falls from 1 to 0
};

// The unit is defeated: its body dissolves while it falls.
class RetireState : public FadeState {
public:
    RetireState() : FadeState(FigureStateID::Retire) {}

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnMotionHit() override;
    void OnDissolved() override;
    bool isReadyToDissolve() const override { return true; }
};

// The unit gives up: its body stands until the motion has ended, then dissolves.
class SurrenderState : public FadeState {
public:
    SurrenderState() : FadeState(FigureStateID::Surrender) {}

private:
    UnitMotion GetAnimatorState() const override;
    bool isReadyToDissolve() const override;
};

// The figure does nothing by itself while other code moves it, such as an ability that throws it. That code calls
// FigureStateMachine::EndCinematic() when it is done.
class CinematicState : public FigureState {
public:
    CinematicState() : FigureState(FigureStateID::Cinematic) {}

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnExit() override;
};
