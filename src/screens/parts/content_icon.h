// The picture of what somebody will get: of so much of an asset, of a hero or of an item that nobody owns yet. It is
// as large as `frame`, below which it is made, and takes no taps. None for what doesn't exist.
#pragma once

#include "account/chest_content.h"
#include "engine/scene_object.h"

SceneObject* AddContentIcon(SceneObject& frame, const ChestContent& content);

// On such a picture, tells whoever taps it what it shows.
class ContentExplanation : public Behaviour {
    CLASS(ContentExplanation, Behaviour)

    ChestContent content;

    static void AddTo(SceneObject& icon, const ChestContent& content);
    void OnClick() override;
};
