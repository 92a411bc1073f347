/*
 * Implements rotations as quaternions, and the overlap and hull of rectangles. FromAngles()
 * multiplies three rotations from AboutAxis(), and Angles() reads them back from elements of the
 * rotation matrix. Looking() goes the other way, from three perpendicular axes to a quaternion.
 * Rotating a vector presumes a quaternion of length 1.
 */
#include "engine/geometry.h"

#include <algorithm>
#include <iterator>

Vector3 Vector3::Normalized() const
{
    const float length = Length();
    return length > 1e-5f ? *this / length : Vector3{};
}

Quaternion Quaternion::operator*(const Quaternion& other) const
{
    return {
        w * other.x + x * other.w + y * other.z - z * other.y, w * other.y + y * other.w + z * other.x - x * other.z,
        w * other.z + z * other.w + x * other.y - y * other.x, w * other.w - x * other.x - y * other.y - z * other.z};
}

Vector3 Quaternion::operator*(Vector3 vector) const
{
    // Gives the same as q * v * inverse(q), with less work. For 90 degrees about y, `axis` is (0,
    // 0.71, 0) and `w` 0.71: (0, 0, 1) gets (1, 0, -1) added and becomes (1, 0, 0).
    const Vector3 axis{x, y, z}, side = Cross(axis, vector);
    return vector + (side * w + Cross(axis, side)) * 2;
}

Quaternion Quaternion::AboutAxis(Vector3 axis, float degrees)
{
    const float half = degrees * degreesToRadians / 2;
    const Vector3 part = axis.Normalized() * std::sin(half);
    return {part.x, part.y, part.z, std::cos(half)};
}

Quaternion Quaternion::FromAngles(Vector3 degrees)
{
    // The right factor acts first, so the order of the factors is the reverse of z, x, y.
    return AboutAxis({0, 1, 0}, degrees.y) * AboutAxis({1, 0, 0}, degrees.x) * AboutAxis({0, 0, 1}, degrees.z);
}

Vector3 Quaternion::Angles() const
{
    // Rounding can push the sine slightly beyond 1, where asin() returns NaN.
    const float sineX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    Vector3 radians;
    radians.x = std::asin(sineX);
    // The angles (90, 30, 10) come back as (90, 20, 0), which is the same rotation.
    if (std::abs(sineX) > 0.99999f) {
        // When looking straight up or down, y and z rotate about the same axis. Put the whole rotation into y.
        radians.y = std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z));
    } else {
        radians.y = std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y));
        radians.z = std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z));
    }
    // asin() yields -90 to 90, so x ends up in 0 to 90 or 270 to 360. Angles of (120, 0, 0) return
    // as (60, 180, 180), an equal rotation.
    const auto toDegrees = [](float angle) {
        const float degrees = angle / degreesToRadians;
        return degrees < 0 ? degrees + 360 : degrees;
    };
    return {toDegrees(radians.x), toDegrees(radians.y), toDegrees(radians.z)};
}

Quaternion Quaternion::Looking(Vector3 forward, Vector3 up)
{
    forward = forward.Normalized();
    if (forward == Vector3{}) return {};
    Vector3 right = Cross(up, forward).Normalized();
    // `up` is parallel to `forward` or zero. The substitute axis is chosen so that it can't be
    // parallel, too.
    if (right == Vector3{})
        right = Cross(std::abs(forward.y) > 0.9f ? Vector3{0, 0, 1} : Vector3{0, 1, 0}, forward).Normalized();
    up = Cross(forward, right);
    // Convert the rotation matrix with the columns x, y and z to a quaternion. `squares` are its squared components,
    // times four. Computing the others from the largest component is the most precise way.
    const Vector3 x = right, y = up, z = forward;
    // The four values add up to 4, so the largest is at least about 1 and the division below is
    // harmless.
    const float squares[] = {x.x - y.y - z.z + 1, y.y - x.x - z.z + 1, z.z - x.x - y.y + 1, x.x + y.y + z.z + 1};
    const auto largest = std::max_element(std::begin(squares), std::end(squares));
    // Each row is the quaternion times four times its own largest component, which `scale` divides
    // out. Without any rotation, the last row is {0, 0, 0, 4} and `scale` is 0.25.
    const Quaternion parts[] = {{squares[0], x.y + y.x, z.x + x.z, y.z - z.y},
                                {x.y + y.x, squares[1], y.z + z.y, z.x - x.z},
                                {z.x + x.z, y.z + z.y, squares[2], x.y - y.x},
                                {y.z - z.y, z.x - x.z, x.y - y.x, squares[3]}};
    const Quaternion& found = parts[largest - squares];
    const float scale = 0.5f / std::sqrt(*largest);
    return {found.x * scale, found.y * scale, found.z * scale, found.w * scale};
}

Rect Intersection(const Rect& a, const Rect& b)
{
    const float left = std::max(a.left, b.left), bottom = std::max(a.bottom, b.bottom);
    const float right = std::min(a.left + a.width, b.left + b.width);
    const float top = std::min(a.bottom + a.height, b.bottom + b.height);
    // For separate rectangles the difference is negative, hence the 0.
    return {left, bottom, std::max(0.0f, right - left), std::max(0.0f, top - bottom)};
}

Rect Union(const Rect& a, const Rect& b)
{
    const float left = std::min(a.left, b.left), bottom = std::min(a.bottom, b.bottom);
    const float right = std::max(a.left + a.width, b.left + b.width);
    const float top = std::max(a.bottom + a.height, b.bottom + b.height);
    // An empty rectangle still counts with its position: a default Rect stretches the result to
    // the origin.
    return {left, bottom, right - left, top - bottom};
}
