// The base of everything that opens from a template: screens, masks, overlays, icons. Its routines come
// in a fixed order: start and enable together when it starts, then disable and enable in turn. A screen
// fills in the three sub-routines; what happens around them is its base's affair.
#pragma once

#include "core/started_behaviour.h"

#include <string_view>

class UIObject : public StartedBehaviour {
    CLASS(UIObject, StartedBehaviour)

    static constexpr std::string_view RESOURCE_PATH_STRUCTURE = "UI/{0}/{1}"; // directory and name

    void OnStartRoutine() override { OnStartSubRoutine(); }
    void OnEnableRoutine() override { OnEnableSubRoutine(); }
    void OnDisableRoutine() override { OnDisableSubRoutine(); }

    virtual void OnStartSubRoutine() {}
    virtual void OnEnableSubRoutine() {}
    virtual void OnDisableSubRoutine() {}
};

// An object of which the game keeps one, reached through `i`: the copy that woke last.
template <class T>
class UISingleton : public UIObject {
public:
    static inline Ref<T> i;
    void OnWake() override { i = static_cast<T*>(this); }
};
