// The states of a figure that isn't fighting: it stands at its post, walks there, or plays a single clip.
#pragma once

#include "common/fx_attachment.h"
#include "figures/figure_state.h"

class IdleState : public FigureState {
public:
    IdleState() : FigureState(FigureStateID::Idle) {}

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnStay() override;

    float yieldDuration = 0; // seconds that the figure has stood away from its post, in total since OnEnter
};

class MoveState : public FigureState {
public:
    MoveState() : FigureState(FigureStateID::Move) {}

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnStay() override;
};

// The class of the states `Appear`, `Enter` and `Spawn`. Plays the clip with the state's name once, then goes on to
// `Idle`.
class MotionState : public FigureState {
public:
    using FigureState::FigureState;
    void OnMotionEnd() override;

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnMotionHit() override;
    const FXSequence& fx() const;
};
