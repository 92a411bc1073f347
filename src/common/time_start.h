// Shows the remaining time of a countdown in a label, which is empty after the end. No screen uses it yet.
#pragma once

#include "common/time_controller.h"
#include "engine/widgets/label.h"

class TimeStart : public Behaviour {
    CLASS(TimeStart, Behaviour)
    FIELDS_OF(Super, TimeLabel, key)

    Ref<Label> TimeLabel;
    TimeCtrlKey key = TimeCtrlKey::None;

    void OnUpdate() override;
};
