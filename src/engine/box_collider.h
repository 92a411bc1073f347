// A collider in the shape of a box. If it has a depth, it is part of the world. If it is flat, it is the area of an
// interface object that can be touched.
#pragma once

#include "engine/collider.h"

class BoxCollider : public Collider {
    CLASS(BoxCollider, Collider)
    FIELDS_OF(Super, size)

    Vector3 size{}; // if zero, the box is flat and as large as the object

    Rect Box() const; // the area that can be touched, relative to the object

    bool isInWorld() const override { return size.z > 0; }
    Bounds WorldBounds() const override;
    float RayDistance(Vector3 from, Vector3 direction) const override;

protected:
    Vector3 NearestPoint(Vector3 point) const override;
};
