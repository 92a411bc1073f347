// Shows an object when the screen hasn't been touched for `idleSeconds`, and hides it at the next touch.
#pragma once

#include "engine/scene_object.h"

class ShowWhenIdle : public Behaviour {
    CLASS(ShowWhenIdle, Behaviour)
    FIELDS_OF(Super, content, idleSeconds)
    HANDLERS(Wake)

    Ref<SceneObject> content;
    float idleSeconds = 120;

    void OnUpdate() override;
    void Wake(); // hides the object, as a touch does

private:
    float sinceTouch = 0;
};
