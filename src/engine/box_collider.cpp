#include "engine/box_collider.h"

#include <algorithm>
#include <limits>

DEFINE_CLASS(BoxCollider)

Rect BoxCollider::Box() const
{
    return BoxAround({center.x, center.y}, size == Vector3{} ? object().size : Vector2{size.x, size.y});
}

Bounds BoxCollider::WorldBounds() const
{
    // Add up how far the three half edges of the box, rotated and scaled, reach along each axis of the world.
    const Vector3 middle = object().ToWorld(center);
    Vector3 extents;
    for (const Vector3 half : {Vector3{size.x / 2, 0, 0}, Vector3{0, size.y / 2, 0}, Vector3{0, 0, size.z / 2}}) {
        const Vector3 reach = object().ToWorld(center + half) - middle;
        extents += {std::abs(reach.x), std::abs(reach.y), std::abs(reach.z)};
    }
    return {middle, extents};
}

float BoxCollider::RayDistance(Vector3 from, Vector3 direction) const
{
    // Transform the ray into the object's space, where the sides of the box are parallel to the axes. The result
    // doesn't change, because it is a multiple of the ray's direction and not a length in metres.
    const Vector3 start = object().ToLocal(from) - center;
    const Vector3 way = object().ToLocal(from + direction) - center - start;
    float enter = 0, leave = std::numeric_limits<float>::max();
    const auto cut = [&](float place, float step, float half) {
        if (step == 0) return std::abs(place) <= half;
        const float one = (-half - place) / step, other = (half - place) / step;
        enter = std::max(enter, std::min(one, other));
        leave = std::min(leave, std::max(one, other));
        return enter <= leave;
    };
    const bool isHit =
        cut(start.x, way.x, size.x / 2) && cut(start.y, way.y, size.y / 2) && cut(start.z, way.z, size.z / 2);
    return isHit ? enter : -1;
}

Vector3 BoxCollider::NearestPoint(Vector3 point) const
{
    const Vector3 local = object().ToLocal(point) - center;
    return object().ToWorld(center + Vector3{std::clamp(local.x, -size.x / 2, size.x / 2),
                                             std::clamp(local.y, -size.y / 2, size.y / 2),
                                             std::clamp(local.z, -size.z / 2, size.z / 2)});
}
