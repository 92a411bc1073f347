// A box that can be touched.
#pragma once

#include "platform/scene_object.h"

class BoxCollider : public Behaviour {
    CLASS(BoxCollider, Behaviour)
    FIELDS_OF(Super, size, center)

    Vector3 size{}; // zero: the object's own size
    Vector3 center{};

    // Of an interface object, in its own units.
    Rect Box() const;
};
