/*
 * Converts between world points and interface points, and turns a screen point into a ray.
 * ToInterface() leans a point, moves it into the camera's space and scales it by UnitsPerMetre();
 * FromInterface() undoes these steps in reverse order, and ScreenRay() builds on it.
 */
#include "engine/camera.h"

#include "engine/screen.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(Camera)

Vector2 Camera::ViewCenter() const
{
    const Vector2 center = view.Center();
    return {(center.x - 0.5f) * Screen::size.x, (center.y - 0.5f) * Screen::size.y};
}

float Camera::UnitsPerMetre(float depth) const
{
    const float halfHeight = view.height * Screen::shortest / 2;
    if (orthographicSize > 0) return halfHeight / orthographicSize;
    // The lower limit for the depth avoids a division by zero, or a mirrored picture for points
    // behind the camera.
    return halfHeight / (std::tan(fieldOfView * degreesToRadians / 2) * std::max(depth, near));
}

Vector3 Camera::Lean(Vector3 point) const
{
    const Vector3 up = object().WorldRotation() * Vector3{0, 1, 0};
    return Vector3{point.x, 0, point.z} + up * point.y;
}

Vector3 Camera::Straighten(Vector3 point) const
{
    // A leaned point lies `height` along `up` from a foot at y = 0. With up.y = 0.5, a point at y
    // = 1 gives height 2. The limit matters when the camera looks straight down and up.y is 0.
    const Vector3 up = object().WorldRotation() * Vector3{0, 1, 0};
    const float height = point.y / std::max(up.y, 0.01f);
    const Vector3 foot = point - up * height;
    return {foot.x, height, foot.z};
}

Vector3 Camera::ToInterface(Vector3 point) const
{
    const Vector3 seen = object().WorldRotation().Inverse() * (Lean(point) - object().WorldPosition());
    const float units = UnitsPerMetre(seen.z);
    const Vector2 center = ViewCenter();
    return {center.x + seen.x * units, center.y + seen.y * units, seen.z};
}

Vector3 Camera::FromInterface(Vector3 point) const
{
    const float metres = 1 / UnitsPerMetre(point.z);
    const Vector2 center = ViewCenter();
    const Vector3 aside{(point.x - center.x) * metres, (point.y - center.y) * metres, point.z};
    return Straighten(object().WorldPosition() + object().WorldRotation() * aside);
}

Ray Camera::ScreenRay(Vector3 point) const
{
    const Vector3 start = FromInterface({point.x, point.y, near});
    return {start, (FromInterface({point.x, point.y, 1}) - start).Normalized()};
}
