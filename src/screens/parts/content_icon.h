// Icons of things that the player can get, such as the content of a message.
#pragma once

#include "account/chest_content.h"
#include "engine/scene_object.h"

// Adds an icon below `frame`, scaled to its width: an asset with its amount, a hero or an item. The icon ignores taps.
// Returns `nullptr` if the thing isn't in its table.
SceneObject* AddContentIcon(SceneObject& frame, const ChestContent& content);

// Lets the player tap an icon from AddContentIcon() to see what the icon stands for.
class ContentExplanation : public Behaviour {
    CLASS(ContentExplanation, Behaviour)

    ChestContent content;

    static void AddTo(SceneObject& icon, const ChestContent& content);
    void OnClick() override;
};
