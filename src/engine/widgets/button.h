// Makes its object a button, which shrinks a little while it's pressed. A disabled button takes no touches; they go to
// what is behind it.
#pragma once

#include "engine/handler_list.h"
#include "engine/real_time_update.h"
#include "engine/widgets/widget.h"

class Button : public Behaviour, private RealTimeUpdate {
    CLASS(Button, Behaviour)
    FIELDS_OF(Super, onClick, leadsOut)

    HandlerList onClick;
    // For buttons that close something, such as a window's ✕. The second tap of a double tap is normally ignored if
    // another object has appeared under the finger. That tap counts if both buttons lead out.
    bool leadsOut = false;

    // Replaces the sprite that the button's object shows.
    void SetNormalSprite(const std::string& sprite);

    // The button whose onClick is running, or `nullptr`.
    static inline Ref<Button> current;

    // Returns how far the button is pressed, from 0 to 1.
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
