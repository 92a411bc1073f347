// A figure that isn't fighting: it stands at its post, walks back to it, or plays one clip and goes on.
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

    float yieldDuration = 0; // seconds away from the post since it was entered; being pushed again adds to them
};

class MoveState : public FigureState {
public:
    MoveState() : FigureState(FigureStateID::Move) {}

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnStay() override;
};

// `Appear`, `Enter` and `Spawn`: the clip of the state's name, once.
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
