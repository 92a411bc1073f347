// A machine that is always in one of its states. It runs once: initialize, activate, update each frame, deactivate.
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
    // Returns whether the machine may enter the state now. If not, it stays where it is.
    virtual bool CanEnter() const { return true; }
    // With the machine, whether this is its state or not.
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    // When it becomes the machine's state, each frame, and when another takes its place.
    virtual void Enter() = 0;
    virtual void Stay() = 0;
    virtual void Exit() = 0;
};

template <class Machine, class State>
class FiniteStateMachine : public Object {
public:
    // For whoever goes along with it: each comes before the states have their turn.
    Event<> onInitialize, onActivate, onUpdate, onDeactivate;

    std::vector<std::unique_ptr<State>> stateList;
    State* state = nullptr; // none while the machine doesn't run

    int stateID() const { return state ? state->stateID() : 0; }

    // Leaves the state for another at once. The same one again, or one that the machine doesn't have: no effect.
    // While a state is being left the next one is on its way already, and nothing else can be asked for.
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
