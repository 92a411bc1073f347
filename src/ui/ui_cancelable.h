// Lets the back key click its object, which is usually the button that closes a screen, or run `onCancel` instead. If
// several of these objects are active, the key works for the newest one that the player could tap. The parts Button and
// IconButton have this behaviour; leadsOut="true" enables it.
#pragma once

#include "engine/handler_list.h"
#include "engine/scene_object.h"

#include <vector>

class UICancelable : public Behaviour {
    CLASS(UICancelable, Behaviour)
    FIELDS_OF(Super, onCancel, isStep)

    HandlerList onCancel;
    bool isStep = false; // the object stays active when it is cancelled, and also receives the next press

    // The active instances, oldest first.
    static inline std::vector<UICancelable*> list;
    // The object that is being cancelled. Until it is hidden, the back key has no effect.
    static inline Ref<UICancelable> cancelingItem;

    // Checks whether the back key was pressed. Called by the interface in every frame.
    static void Monitor();
    // Returns whether the back key works, which it doesn't before the player has completed the tutorial. Set by the
    // application.
    static inline bool (*IsKeyInUse)() = [] { return false; };
    // Cancels the newest object that nothing covers.
    static void Cancel();
    void OnCancel();

    void OnEnable() override { list.push_back(this); }
    void OnDisable() override;
};
