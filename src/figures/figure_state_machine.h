// Decides what a figure does, as long as its unit is active. It begins in `Idle` and updates its state once a frame.
#pragma once

#include "events/trigger.h"
#include "figures/figure_state.h"

class FigureStateMachine : public FiniteStateMachine<FigureStateMachine, FigureState> {
public:
    explicit FigureStateMachine(Figure& figure);

    // Both references are valid as long as the machine runs.
    Figure& figure;
    Unit& unit;

    void Start();
    // Leaves the current state and removes the machine from its figure.
    void Stop();

    FigureStateID figureStateID() const { return static_cast<FigureStateID>(stateID()); }
    // Changes the state, unless the figure retires or surrenders already, or the unit lacks the ability that the new
    // state needs.
    void SetFigureStateID(FigureStateID id);
    // Enters the state that the unit's strongest condition forces on it, such as `Stunned`, or `Idle` if there is none.
    void CheckFlagStates();
    // Ends the state `Cinematic`. Does nothing if the figure has left that state already.
    void EndCinematic();

private:
    std::vector<std::unique_ptr<FigureState>> GetStateList() override;
    void EnterInitialState() override { SetFigureStateID(FigureStateID::Idle); }

    TriggerRegistry updateRegistry;
};
