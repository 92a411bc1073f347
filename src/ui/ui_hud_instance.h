// The base of everything that floats over the battlefield, such as health bars, numbers and names of places. All of it
// is below UI::containerDirectory, and is removed when the stage ends.
#pragma once

#include "engine/scene_object.h"

#include <string>

class UIHudInstance : public Behaviour {
    CLASS(UIHudInstance, Behaviour)

    virtual void Dispose() = 0;
    // Before a battle, creates the objects that it needs in large numbers, such as labels. Set by the application.
    static inline Coroutine (*WarmUp)() = []() -> Coroutine { co_return; };
    // Removes all visible instances, newest first.
    static Coroutine Clear();
};

// Shows the name of a place when the player arrives there.
class UILocationNameSubtitle : public UIHudInstance {
    CLASS(UILocationNameSubtitle, UIHudInstance)
    FIELDS_OF(Super, initialPosition)
    HANDLERS(Dispose)

    Vector3 initialPosition;

    static void Play(const std::string& locationName);
    void Initialize(const std::string& locationName);
    void Dispose() override { Destroy(object()); }
};
