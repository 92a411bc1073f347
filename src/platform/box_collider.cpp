/*
 * Turns centre and size into a rectangle: 10 by 4 around zero starts at (-5, -2).
 */
#include "platform/box_collider.h"

DEFINE_CLASS(BoxCollider)

Rect BoxCollider::Box() const
{
    const Vector2 box = size == Vector3{} ? object().size : Vector2{size.x, size.y};
    return {center.x - box.x / 2, center.y - box.y / 2, box.x, box.y};
}
