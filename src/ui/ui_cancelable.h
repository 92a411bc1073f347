// Makes the device's back key work on a screen: put one on its object. The key cancels the screen that
// showed last; `onCancel` says how, and without it the key acts like a tap on the object.
#pragma once

#include "engine/handler_list.h"
#include "engine/scene_object.h"

#include <vector>

class UICancelable : public Behaviour {
    CLASS(UICancelable, Behaviour)
    FIELDS_OF(Super, onCancel, isStep)

    HandlerList onCancel;
    bool isStep = false; // cancelling leads one step on and leaves it open: it hears the next press, too

    // Those that show, the oldest first.
    static inline std::vector<UICancelable*> list;
    // Until this one is hidden, the key does nothing more.
    static inline Ref<UICancelable> cancelingItem;

    // Listens to the key; the interface calls it every frame.
    static void Monitor();
    // What the account knows: the key is dead until the player has completed the tutorial.
    static inline bool (*IsKeyInUse)() = [] { return false; };
    // Cancels the newest.
    static void Cancel();
    void OnCancel();

    void OnEnable() override { list.push_back(this); }
    void OnDisable() override;
};
