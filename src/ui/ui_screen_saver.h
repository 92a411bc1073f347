// The screensaver. Its object exists as long as the player has it switched on; the template decides when it shows.
#pragma once

#include "ui/ui_object.h"

class UIScreenSaver : public UIObject {
    CLASS(UIScreenSaver, UIObject)

    static inline Ref<UIScreenSaver> instance; // `nullptr` while the screensaver is switched off

    // Switches the screensaver on or off. Unlike Behaviour::SetEnabled, which it hides, it creates or destroys the
    // object.
    static void SetEnabled(bool value);

    void OnStartRoutine() override {}
    void OnEnableRoutine() override { instance = this; }
    void OnDisableRoutine() override;
};
