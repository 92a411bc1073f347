// A hero or an item that is new, in the light of its rarity. The five rarities look and sound each in their own way,
// by the states of the template's animator that bear their names; the rarest keeps the player waiting for a moment.
#pragma once

#include "core/unit_enums.h"
#include "engine/widgets/sprite.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class UIReveal : public UIInstance {
    CLASS(UIReveal, UIInstance)
    FIELDS_OF(Super, actorFrame, picture, lights, rays, sparks)

    Ref<SceneObject> actorFrame;     // where a hero stands
    Ref<Sprite> picture;             // of an item
    std::vector<Ref<Widget>> lights; // in the colour of the rarity
    Ref<SceneObject> rays, sparks;   // from Epic on, and for a Legendary

    // Shows the hero or item with this SID as it is, at rest.
    void Initialize(const std::string& SID) override;
    // Has it enter. Answers after how many seconds it is there.
    float Play();
    // In place of those of this name that are still heard, as when cards turn quickly.
    static void PlayAudio(const std::string& groupName);

private:
    Rarity rarity = Rarity::Normal;
};
