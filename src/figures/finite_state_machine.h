// A machine that is always in one of its states. It runs once: activate, update each frame, deactivate.
//
//   class FigureState : public FiniteState<FigureStateMachine, FigureState> { ... };
//   class FigureStateMachine : public FiniteStateMachine<FigureStateMachine, FigureState> { ... };
#pragma once

#include "platform/event.h"

#include <memory>
#include <vector>

using StateMachineEvent = Event<>;

template <class Machine, class State>
class FiniteStateMachine : public Object {
public:
    StateMachineEvent onInitialize, onActivate;
    StateMachineEvent onUpdate;     // before the state's own step
    StateMachineEvent onDeactivate; // while there is a state still

    std::vector<std::unique_ptr<State>> stateList;
    State* state = nullptr; // none while the machine doesn't run

    int stateID() const { return state ? state->stateID() : 0; }
    // Leaves the state for another at once. The same one again, or one that the machine doesn't have: no effect.
    void SetID(int id);

    void Initialize() { onInitialize.Raise(); }
    void Activate();
    void Update();
    void Deactivate();

protected:
    virtual std::vector<std::unique_ptr<State>> GetStateList() = 0;
    virtual void EnterInitialState() = 0;
};

template <class Machine, class State>
class FiniteState : public Object {
public:
    Machine* machine = nullptr;

    virtual int stateID() const = 0;
    // With the machine, whether this is its state or not.
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    // When it becomes the machine's state, each frame, and when another takes its place.
    virtual void Enter() = 0;
    virtual void Stay() = 0;
    virtual void Exit() = 0;

    void Initialize(Machine& owner)
    {
        machine = &owner;
        owner.onActivate.Add(Bind<&FiniteState::Activate>(this));
        owner.onDeactivate.Add(Bind<&FiniteState::Deactivate>(this));
    }
};

template <class Machine, class State>
void FiniteStateMachine<Machine, State>::SetID(int id)
{
    if (state && state->stateID() == id) return;
    for (const auto& next : stateList) {
        if (next->stateID() != id) continue;
        if (state) state->Exit();
        state = next.get();
        state->Enter();
        return;
    }
}

template <class Machine, class State>
void FiniteStateMachine<Machine, State>::Activate()
{
    stateList = GetStateList();
    for (const auto& each : stateList) each->Initialize(static_cast<Machine&>(*this));
    onActivate.Raise();
    EnterInitialState();
}

template <class Machine, class State>
void FiniteStateMachine<Machine, State>::Update()
{
    if (!state) return;
    onUpdate.Raise();
    if (state) state->Stay();
}

template <class Machine, class State>
void FiniteStateMachine<Machine, State>::Deactivate()
{
    onDeactivate.Raise();
    state = nullptr;
}
