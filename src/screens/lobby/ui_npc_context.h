// Passes taps on to the lobby's characters. It lies behind the lobby's buttons and in front of its scene.
#pragma once

#include "ui/ui_division.h"

class UINpcContext : public UIContext {
    CLASS(UINpcContext, UIContext)
    HANDLERS(TryRaycast)

    // Clicks the character under the finger, if the finger was lifted in this frame.
    void TryRaycast();
};

// Lets a hero of the line-up answer a tap with the motion of their skill. Stays over the post of a deck slot.
class HeroGreeting : public Behaviour {
    CLASS(HeroGreeting, Behaviour)
    FIELDS_OF(Super, slotIndex)
    HANDLERS(Greet)

    int slotIndex = 0;

    void Greet();
    void OnUpdate() override;

private:
    SceneObject* post() const;
};
