// Marks the parent of what is shown over a battle, such as health bars. No scene uses it yet.
#pragma once

#include "engine/scene_object.h"

class HUDRoot : public Behaviour {
    CLASS(HUDRoot, Behaviour)

    static inline Ref<SceneObject> go;

    void OnWake() override { go = &object(); }
};
