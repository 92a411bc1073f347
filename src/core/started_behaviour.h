// A behaviour whose enabling counts only after its start: it starts and is enabled together, then it is disabled
// and enabled in turn.
#pragma once

#include "engine/scene_object.h"

class StartedBehaviour : public Behaviour {
public:
    bool isStarted = false;

    virtual void OnStartRoutine() {}
    virtual void OnEnableRoutine() {}
    virtual void OnDisableRoutine() {}

    // Whoever comes first, the run time or a pool that hands the object out, starts it.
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
    // For a base that does something around both routines.
    virtual void OnShown() { OnEnableRoutine(); }
    virtual void OnHidden() { OnDisableRoutine(); }
};
