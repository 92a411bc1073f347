// A button that can be pressed only while a countdown has run out and a daily counter has something left. No screen
// uses it yet.
#pragma once

#include "common/time_controller.h"
#include "engine/widgets/button.h"

class ButtonEnableListener : public Behaviour {
    CLASS(ButtonEnableListener, Behaviour)
    FIELDS_OF(Super, daily, count)

    // None asks nothing; without both the button stays as it is.
    TimeCtrlKey daily = TimeCtrlKey::None; // a daily counter, above 0
    TimeCtrlKey count = TimeCtrlKey::None; // a countdown, run out

    Ref<Button> button; // on the same object

    bool isDaily() const { return daily != TimeCtrlKey::None; }
    bool isCount() const { return count != TimeCtrlKey::None; }
    bool CheckEnable() const;

    void OnStart() override { button = object().Get<Button>(); }
    void OnUpdate() override;
};
