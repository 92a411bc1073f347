// The end of a figure, and the state in which an effect moves it.
#pragma once

#include "figures/figure_state.h"

// Nothing leads out of it: when its motion has played the body dissolves, and its unit leaves the field.
class FadeState : public FigureState {
public:
    using FigureState::FigureState;

protected:
    void OnEnter() override;
    void OnStay() override;
    // Whether the body may dissolve, while the state's motion plays.
    virtual bool isReadyToDissolve() const = 0;
    virtual void OnDissolved() {}

private:
    bool isDissolving = false;
    float dissolveDelta = 1; // what is left of the body
};

// It dissolves as it falls.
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

// It stands to the end of its motion.
class SurrenderState : public FadeState {
public:
    SurrenderState() : FadeState(FigureStateID::Surrender) {}

private:
    UnitMotion GetAnimatorState() const override;
    bool isReadyToDissolve() const override;
};

// In the hands of an effect, which asks for the next state when it is done.
class CinematicState : public FigureState {
public:
    CinematicState() : FigureState(FigureStateID::Cinematic) {}

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnExit() override;
};
