// Presents a new hero or item. Light and sound depend on its rarity: the template's animator has one state for each
// rarity, with the same name.
#pragma once

#include "core/unit_enums.h"
#include "engine/widgets/sprite.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class UIReveal : public UIInstance {
    CLASS(UIReveal, UIInstance)
    FIELDS_OF(Super, actorFrame, picture, lights, rays, sparks)

    Ref<SceneObject> actorFrame;     // contains the puppet of a hero
    Ref<Sprite> picture;             // the picture of an item
    std::vector<Ref<Widget>> lights; // get the colour of the rarity
    Ref<SceneObject> rays;           // visible for Epic and Legendary
    Ref<SceneObject> sparks;         // visible for Legendary

    // Shows the hero or item with this SID, without an entrance.
    void Initialize(const std::string& SID) override;
    // Plays the entrance and its sound. Returns how many seconds the entrance takes.
    float Play();
    // Plays a sound of this group, and stops its earlier sounds: entrances can follow each other quickly.
    static void PlayAudio(const std::string& groupName);

private:
    Rarity rarity = Rarity::Normal;
};
