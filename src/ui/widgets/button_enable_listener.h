// Enables its object's button only while a countdown has ended and a daily counter is above 0. No screen uses it yet.
#pragma once

#include "common/time_controller.h"
#include "engine/widgets/button.h"

class ButtonEnableListener : public Behaviour {
    CLASS(ButtonEnableListener, Behaviour)
    FIELDS_OF(Super, daily, count)

    // `None` skips a condition. Without any condition, the button isn't changed.
    TimeCtrlKey daily = TimeCtrlKey::None; // daily counter that must be above 0
    TimeCtrlKey count = TimeCtrlKey::None; // countdown that must have ended

    Ref<Button> button; // on the same object

    bool isDaily() const { return daily != TimeCtrlKey::None; }
    bool isCount() const { return count != TimeCtrlKey::None; }
    bool CheckEnable() const;

    void OnStart() override { button = object().Get<Button>(); }
    void OnUpdate() override;
};
