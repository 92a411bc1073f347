// The screensaver. Its object exists while the screensaver is switched on in the player's settings. The picture only
// shows after some minutes without input, which the template sets.
#pragma once

#include "ui/ui_object.h"

class UIScreenSaver : public UIObject {
    CLASS(UIScreenSaver, UIObject)

    static inline Ref<UIScreenSaver> instance; // `nullptr` while the screensaver is switched off

    // Switches the screensaver on or off by creating or destroying its object. Beware: Behaviour::SetEnabled() has the
    // same name, but does neither.
    static void SetEnabled(bool value);

    void OnStartRoutine() override {}
    void OnEnableRoutine() override { instance = this; }
    void OnDisableRoutine() override;
};
