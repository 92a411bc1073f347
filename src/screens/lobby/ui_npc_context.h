// Lies between the lobby's scene and its buttons. A tap that no button took goes to the character below.
#pragma once

#include "ui/ui_division.h"

class UINpcContext : public UIContext {
    CLASS(UINpcContext, UIContext)
    HANDLERS(TryRaycast)

    // Acts only in the frame in which the finger lets go.
    void TryRaycast();
};

// Lies over the post of a slot of the line-up; the hero who stands there answers a tap with his skill's gesture.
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
