// Passes taps on to the characters in the lobby's scene. It lies between that scene and the lobby's buttons.
#pragma once

#include "ui/ui_division.h"

class UINpcContext : public UIContext {
    CLASS(UINpcContext, UIContext)
    HANDLERS(TryRaycast)

    // Clicks the character under the finger, if the finger was lifted in this frame.
    void TryRaycast();
};

// The area of the lobby's scene in which the hero of one deck slot can be tapped. The hero answers with the animation
// of their skill.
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
