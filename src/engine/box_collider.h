// A box: of an interface object the place that can be touched, in the world a body.
#pragma once

#include "engine/collider.h"

class BoxCollider : public Collider {
    CLASS(BoxCollider, Collider)
    FIELDS_OF(Super, size)

    Vector3 size{}; // zero: the object's own size

    // Of an interface object, in its own units.
    Rect Box() const;

    // In the world when it has a depth.
    bool isInWorld() const override { return size.z > 0; }
    Bounds WorldBounds() const override;
    float RayDistance(Vector3 from, Vector3 direction) const override;

protected:
    Vector3 NearestPoint(Vector3 point) const override;
};
