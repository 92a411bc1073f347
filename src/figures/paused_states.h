// What a condition makes of a figure, for as long as the condition holds.
#pragma once

#include "engine/geometry.h"
#include "figures/figure_state.h"

#include <vector>

// `Stopped`, `Stunned`, `Frozen`, `Stonized` and `Shocked`: it stands still. Who is stunned or shocked sinks
// into the idle motion, the others keep their pose.
class PausedState : public FigureState {
public:
    using FigureState::FigureState;

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
};

// It runs about the place where the panic caught it.
class PausedState_PANICKED : public FigureState {
public:
    PausedState_PANICKED() : FigureState(FigureStateID::Panicked) {}

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnStay() override;
    void RunToWaypoint(std::size_t index);

    static constexpr float changeWaypointInterval = 0.5f; // seconds, also when it hasn't arrived
    std::vector<Vector3> waypointList{{0, 0, 1}, {0, 0, -1}, {-1, 0, 0}, {1, 0, 0}};
    std::size_t waypointIndex = 0;
    Vector3 initialPosition;
    float time = 0; // since the present waypoint was chosen
};
