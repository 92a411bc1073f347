// The states that conditions such as Unit::isStunned force on a figure.
#pragma once

#include "engine/geometry.h"
#include "figures/figure_state.h"

#include <vector>

// The class of the states `Stopped`, `Stunned`, `Frozen`, `Stonized` and `Shocked`, in which the figure stands still. A
// stunned or shocked figure takes its idle pose. In the other states, the figure freezes in the middle of its motion.
class PausedState : public FigureState {
public:
    using FigureState::FigureState;

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
};

// The figure runs to and fro around the place where the panic began.
class PausedState_PANICKED : public FigureState {
public:
    PausedState_PANICKED() : FigureState(FigureStateID::Panicked) {}

private:
    UnitMotion GetAnimatorState() const override;
    void OnEnter() override;
    void OnStay() override;
    void RunToWaypoint(std::size_t index);

    static constexpr float changeWaypointInterval = 0.5f; // seconds after which the figure gives up a waypoint
    std::vector<Vector3> waypointList{{0, 0, 1}, {0, 0, -1}, {-1, 0, 0}, {1, 0, 0}};
    std::size_t waypointIndex = 0;
    Vector3 initialPosition;
    float time = 0; // seconds since the figure chose the current waypoint
};
