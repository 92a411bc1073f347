// An object to tap. It becomes a little smaller while it is pressed. A disabled button takes no touch:
// what lies behind it does.
#pragma once

#include "engine/handler_list.h"
#include "engine/real_time_update.h"
#include "engine/widgets/widget.h"

class Button : public Behaviour, private RealTimeUpdate {
    CLASS(Button, Behaviour)
    FIELDS_OF(Super, onClick, leadsOut)

    HandlerList onClick;
    // As a window's ✕ does. Who taps there twice means the next ✕, too, but nothing else that comes to light.
    bool leadsOut = false;

    // Changes the sprite of the button's object.
    void SetNormalSprite(const std::string& sprite);

    // The button whose onClick runs now; none outside of one.
    static inline Ref<Button> current;

    // How far it is pressed down, 0..1.
    float Pressed() const { return pressed; }

    void OnWake() override;
    void OnDisable() override;
    void OnClick() override;
    void OnPress(bool isDown) override;

private:
    void OnRealTimeUpdate(float realSeconds) override;
    bool isDown = false;
    float pressed = 0;
};
