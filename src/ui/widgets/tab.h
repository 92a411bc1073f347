// Tabs next to each other, of which one is on: turning on a tab turns off the others below the same parent.
#pragma once

#include "engine/handler_list.h"
#include "engine/scene_object.h"

#include <vector>

class UITab : public Behaviour {
    CLASS(UITab, Behaviour)
    FIELDS_OF(Super, contentOnTrue, contentOnFalse, onValueChange, value)

    static inline std::vector<UITab*> list; // all active tabs

    // contentOnTrue is shown while the tab is on, and contentOnFalse while it's off.
    Ref<SceneObject> contentOnTrue, contentOnFalse;
    HandlerList onValueChange;

    bool Value() const { return value; }
    // Turns the tab on or off, and gives its siblings the opposite value. So turning one tab off turns all others on.
    void SetValue(bool on) { OnValueChange(on, true); }

    void OnStart() override;
    void OnEnable() override { list.push_back(this); }
    void OnDisable() override { std::erase(list, this); }
    void OnClick() override { OnValueChange(true, true); }

private:
    void OnValueChange(bool on, bool propagateToSiblings);

    bool value = false;
    std::vector<Ref<UITab>> siblings; // the other tabs that existed at the start
};
