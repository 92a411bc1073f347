// Marks the object below which the displays of a battle lie. No scene uses it yet.
#pragma once

#include "engine/scene_object.h"

class HUDRoot : public Behaviour {
    CLASS(HUDRoot, Behaviour)

    static inline Ref<SceneObject> go;

    void OnWake() override { go = &object(); }
};
