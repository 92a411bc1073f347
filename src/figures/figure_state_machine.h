// Drives one figure for as long as its unit is active. It begins in `Idle` and goes on with each "Update".
#pragma once

#include "events/trigger.h"
#include "figures/figure_state.h"

class FigureStateMachine : public FiniteStateMachine<FigureStateMachine, FigureState> {
public:
    explicit FigureStateMachine(Figure& figure);

    // Both are there for as long as it runs.
    Figure& figure;
    Unit& unit;

    void Start();
    // Leaves its state; the figure has no machine from then on.
    void Stop();

    FigureStateID figureStateID() const { return static_cast<FigureStateID>(stateID()); }
    // The one way to another state. A figure that retires or surrenders stays where it is, and whoever has no attack or
    // no skill doesn't begin it.
    void SetFigureStateID(FigureStateID id);
    // Goes where the strongest of the unit's conditions holds it, or back to `Idle`.
    void CheckFlagStates();
    // For whoever has moved the figure by itself; without effect when something else has ended that.
    void EndCinematic();

private:
    std::vector<std::unique_ptr<FigureState>> GetStateList() override;
    void EnterInitialState() override { SetFigureStateID(FigureStateID::Idle); }

    TriggerRegistry updateRegistry;
};
