// Makes the back key work for a screen. The key cancels the screen that was shown last: it runs `onCancel` or, without
// a handler, clicks the object.
#pragma once

#include "engine/handler_list.h"
#include "engine/scene_object.h"

#include <vector>

class UICancelable : public Behaviour {
    CLASS(UICancelable, Behaviour)
    FIELDS_OF(Super, onCancel, isStep)

    HandlerList onCancel;
    bool isStep = false; // the screen stays open when cancelled, and also receives the next press

    // The active instances, oldest first.
    static inline std::vector<UICancelable*> list;
    // The screen that is being cancelled. Until it is hidden, the back key has no effect.
    static inline Ref<UICancelable> cancelingItem;

    // Checks whether the back key was pressed. Called by the interface in every frame.
    static void Monitor();
    // Returns whether the back key works, which it doesn't before the player has completed the tutorial. Set by the
    // application.
    static inline bool (*IsKeyInUse)() = [] { return false; };
    // Cancels the screen that was shown last.
    static void Cancel();
    void OnCancel();

    void OnEnable() override { list.push_back(this); }
    void OnDisable() override;
};
