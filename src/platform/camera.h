// A viewpoint on the world: the place and direction of its object.
#pragma once

#include "platform/scene_object.h"

class Camera : public Behaviour {
    CLASS(Camera, Behaviour)

    // The one that is being drawn; none outside of drawing.
    static inline Ref<Camera> rendering;
};
