// Tabs that lie side by side below one object: turning one on turns the others off.
#pragma once

#include "engine/handler_list.h"
#include "engine/scene_object.h"

#include <vector>

class UITab : public Behaviour {
    CLASS(UITab, Behaviour)
    FIELDS_OF(Super, contentOnTrue, contentOnFalse, onValueChange, value)

    static inline std::vector<UITab*> list; // those that are enabled

    Ref<SceneObject> contentOnTrue, contentOnFalse; // shown while it is on, off
    HandlerList onValueChange;

    bool Value() const { return value; }
    // Turning one off turns all others on.
    void SetValue(bool on) { OnValueChange(on, true); }

    void OnStart() override;
    void OnEnable() override { list.push_back(this); }
    void OnDisable() override { std::erase(list, this); }
    void OnClick() override { OnValueChange(true, true); }

private:
    void OnValueChange(bool on, bool propagateToSiblings);

    bool value = false;
    std::vector<Ref<UITab>> siblings; // as they were at the start
};
