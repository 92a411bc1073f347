// A switch that a tap turns on and off. Toggles with the same `group` below the same parent exclude each other, and a
// tap doesn't turn off the one that is on.
#pragma once

#include "engine/handler_list.h"
#include "engine/widgets/widget.h"

#include <string>
#include <vector>

class Toggle : public Behaviour {
    CLASS(Toggle, Behaviour)
    FIELDS_OF(Super, value, group, whenOn, whenOff, onChange)
    HANDLERS(OnClick)

    std::string group;                // empty: independent of other toggles
    Ref<SceneObject> whenOn, whenOff; // shown while the toggle is on, and while it's off
    HandlerList onChange;

    bool Value() const { return value; }
    // Sets the value and runs onChange, even if the value was the same. Turning on a toggle in a group turns the others
    // off first, and each of them runs its own onChange.
    void SetValue(bool on);
    // Sets the value without running onChange, and without changing the others of the group.
    void SetValueQuietly(bool on);

    // The toggle whose onChange is running, or `nullptr`.
    static inline Ref<Toggle> current;

    void OnWake() override;
    void OnClick() override;

private:
    void Show();
    bool value = false;
};

struct ToggleGroupExtension {
    // Turns off all toggles in `siblings` except `current`, without running onChange.
    static void SetOffSiblings(const Toggle& current, const std::vector<Toggle*>& siblings);
};
