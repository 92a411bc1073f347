// A general state machine. Call Initialize and Activate to start it, Update in each frame, and Deactivate to stop it.
//
//   class FigureState : public FiniteState<FigureStateMachine> { ... };
//   class FigureStateMachine : public FiniteStateMachine<FigureStateMachine, FigureState> { ... };
#pragma once

#include "engine/event.h"

#include <memory>
#include <vector>

template <class Machine>
class FiniteState : public Object {
public:
    Machine* machine = nullptr;

    virtual int stateID() const = 0;
    // Returns whether the machine can enter this state now. If not, it stays in its current state.
    virtual bool CanEnter() const { return true; }
    // Called on every state when the machine starts and stops.
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    // Called when the machine enters this state, then in each frame, and when it leaves the state.
    virtual void Enter() = 0;
    virtual void Stay() = 0;
    virtual void Exit() = 0;
};

template <class Machine, class State>
class FiniteStateMachine : public Object {
public:
    // Events for observers. The machine raises each of them before it calls the states' own functions.
    Event<> onInitialize, onActivate, onUpdate, onDeactivate;

    std::vector<std::unique_ptr<State>> stateList;
    State* state = nullptr; // `nullptr` while the machine doesn't run

    int stateID() const { return state ? state->stateID() : 0; }

    // Leaves the current state and enters another immediately. Does nothing if the machine is in that state already or
    // has no such state. Calls during a state's Exit are ignored, because the next state has already been chosen.
    void SetID(int id)
    {
        if (isLeaving || (state && state->stateID() == id)) return;
        for (const auto& next : stateList) {
            if (next->stateID() != id) continue;
            if (!next->CanEnter()) return;
            Leave();
            state = next.get();
            state->Enter();
            return;
        }
    }

    void Initialize() { onInitialize.Raise(); }
    void Activate()
    {
        stateList = GetStateList();
        for (const auto& each : stateList) each->machine = static_cast<Machine*>(this);
        onActivate.Raise();
        for (const auto& each : stateList) each->Activate();
        EnterInitialState();
    }
    void Update()
    {
        if (state) onUpdate.Raise();
        if (state) state->Stay();
    }
    void Deactivate()
    {
        onDeactivate.Raise();
        Leave();
        for (const auto& each : stateList) each->Deactivate();
        state = nullptr;
    }

protected:
    virtual std::vector<std::unique_ptr<State>> GetStateList() = 0;
    virtual void EnterInitialState() = 0;

private:
    void Leave()
    {
        isLeaving = true;
        if (state) state->Exit();
        isLeaving = false;
    }

    bool isLeaving = false;
};
