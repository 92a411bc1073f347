// The screensaver: one object beside the interface, there exactly while the player wants one. Its
// template says when it shows and what.
#pragma once

#include "ui/ui_object.h"

class UIScreenSaver : public UIObject {
    CLASS(UIScreenSaver, UIObject)

    static inline Ref<UIScreenSaver> instance; // none while it is switched off

    // Switches the screensaver on or off, not this behaviour.
    static void SetEnabled(bool value);

    void OnStartRoutine() override {}
    void OnEnableRoutine() override { instance = this; }
    void OnDisableRoutine() override;
};
