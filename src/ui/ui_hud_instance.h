// What floats over the battlefield: bars, numbers, the name of a place. It lies below the interface's own
// container, and goes with the stage.
#pragma once

#include "engine/scene_object.h"

#include <string>

class UIHudInstance : public Behaviour {
    CLASS(UIHudInstance, Behaviour)

    virtual void Dispose() = 0;
    // Makes what comes in numbers before the battle begins.
    static inline Coroutine (*WarmUp)() = []() -> Coroutine { co_return; };
    // Disposes all that show, the last one first.
    static Coroutine Clear();
};

// The name of a place, shown when the player comes there.
class UILocationNameSubtitle : public UIHudInstance {
    CLASS(UILocationNameSubtitle, UIHudInstance)
    FIELDS_OF(Super, initialPosition)
    HANDLERS(Dispose)

    Vector3 initialPosition;

    static void Play(const std::string& locationName);
    void Initialize(const std::string& locationName);
    void Dispose() override { Destroy(object()); }
};
