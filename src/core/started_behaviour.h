// A behaviour whose OnEnableRoutine() never runs before OnStartRoutine(): OnStart() calls both, one after the other.
// Later, OnDisableRoutine() and OnEnableRoutine() run whenever the behaviour is disabled and enabled.
#pragma once

#include "engine/scene_object.h"

class StartedBehaviour : public Behaviour {
public:
    bool isStarted = false;

    virtual void OnStartRoutine() {}
    virtual void OnEnableRoutine() {}
    virtual void OnDisableRoutine() {}

    // Called by the frame loop, or earlier by the pool that spawns the object. Only the first call has an effect.
    void OnStart() override
    {
        if (std::exchange(isStarted, true)) return;
        OnStartRoutine();
        OnShown();
    }
    void OnEnable() override
    {
        if (isStarted) OnShown();
    }
    void OnDisable() override
    {
        if (isStarted) OnHidden();
    }

private:
    // For bases that do something before or after OnEnableRoutine() and OnDisableRoutine().
    virtual void OnShown() { OnEnableRoutine(); }
    virtual void OnHidden() { OnDisableRoutine(); }
};
