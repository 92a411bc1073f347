// A switch that a tap turns on and off. Of the toggles with one group name below the same parent only
// one is on, and a tap doesn't turn that one off.
#pragma once

#include "engine/handler_list.h"
#include "engine/widgets/widget.h"

#include <string>
#include <vector>

class Toggle : public Behaviour {
    CLASS(Toggle, Behaviour)
    FIELDS_OF(Super, value, group, whenOn, whenOff, onChange)

    std::string group;                // empty: on its own
    Ref<SceneObject> whenOn, whenOff; // shown only while it is on, off
    HandlerList onChange;

    bool Value() const { return value; }
    // Tells the listeners, also when nothing changed. Turning one of a group on first turns the others
    // off, each telling its own listeners.
    void SetValue(bool on);
    // Without telling anyone, and without touching the others of its group.
    void SetValueQuietly(bool on);

    // The toggle whose onChange runs now; none outside of one.
    static inline Ref<Toggle> current;

    void OnWake() override;
    void OnClick() override;

private:
    void Show();
    bool value = false;
};

struct ToggleGroupExtension {
    // Turns off all others, without telling anyone.
    static void SetOffSiblings(const Toggle& current, const std::vector<Toggle*>& siblings);
};
