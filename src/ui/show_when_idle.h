// Shows an object once nobody has touched the screen for a while; the next touch takes it away again.
#pragma once

#include "engine/scene_object.h"

class ShowWhenIdle : public Behaviour {
    CLASS(ShowWhenIdle, Behaviour)
    FIELDS_OF(Super, content, idleSeconds)
    HANDLERS(Wake)

    Ref<SceneObject> content;
    float idleSeconds = 120;

    void OnUpdate() override;
    void Wake(); // as a touch does

private:
    float sinceTouch = 0;
};
