#include "platform/geometry.h"

#include <algorithm>

Vector3 Vector3::Normalized() const
{
    const float length = Length();
    return length > 1e-5f ? *this / length : Vector3{};
}

Quaternion Quaternion::operator*(const Quaternion& o) const
{
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
            w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
}

Vector3 Quaternion::operator*(Vector3 vector) const
{
    const Vector3 axis{x, y, z};
    const Vector3 twice = Cross(axis, vector) * 2.0f;
    return vector + twice * w + Cross(axis, twice);
}

Quaternion Quaternion::AboutAxis(Vector3 axis, float degrees)
{
    const float half = degrees * degreesToRadians / 2;
    const Vector3 scaled = axis.Normalized() * std::sin(half);
    return {scaled.x, scaled.y, scaled.z, std::cos(half)};
}

Quaternion Quaternion::FromAngles(Vector3 degrees)
{
    return AboutAxis({0, 1, 0}, degrees.y) * AboutAxis({1, 0, 0}, degrees.x) * AboutAxis({0, 0, 1}, degrees.z);
}

Vector3 Quaternion::Angles() const
{
    const float sineX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    Vector3 radians;
    radians.x = std::asin(sineX);
    if (std::abs(sineX) > 0.99999f) {
        // Looking straight up or down, y and z turn about the same axis: y takes all of it.
        radians.y = std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z));
    } else {
        radians.y = std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y));
        radians.z = std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z));
    }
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
    if (right == Vector3{})
        right = Cross(std::abs(forward.y) > 0.9f ? Vector3{0, 0, 1} : Vector3{0, 1, 0}, forward).Normalized();
    up = Cross(forward, right);
    // From the matrix with the columns right, up, forward; the largest part first, so that nothing divides by zero.
    const float trace = right.x + up.y + forward.z;
    Quaternion q;
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        q = {(up.z - forward.y) / s, (forward.x - right.z) / s, (right.y - up.x) / s, s / 4};
    } else if (right.x > up.y && right.x > forward.z) {
        const float s = std::sqrt(1 + right.x - up.y - forward.z) * 2;
        q = {s / 4, (up.x + right.y) / s, (forward.x + right.z) / s, (up.z - forward.y) / s};
    } else if (up.y > forward.z) {
        const float s = std::sqrt(1 + up.y - right.x - forward.z) * 2;
        q = {(up.x + right.y) / s, s / 4, (forward.y + up.z) / s, (forward.x - right.z) / s};
    } else {
        const float s = std::sqrt(1 + forward.z - right.x - up.y) * 2;
        q = {(forward.x + right.z) / s, (forward.y + up.z) / s, s / 4, (right.y - up.x) / s};
    }
    return q;
}

Rect Intersection(const Rect& a, const Rect& b)
{
    const float left = std::max(a.left, b.left), bottom = std::max(a.bottom, b.bottom);
    const float right = std::min(a.left + a.width, b.left + b.width);
    const float top = std::min(a.bottom + a.height, b.bottom + b.height);
    return {left, bottom, std::max(0.0f, right - left), std::max(0.0f, top - bottom)};
}

Rect Union(const Rect& a, const Rect& b)
{
    const float left = std::min(a.left, b.left), bottom = std::min(a.bottom, b.bottom);
    const float right = std::max(a.left + a.width, b.left + b.width);
    const float top = std::max(a.bottom + a.height, b.bottom + b.height);
    return {left, bottom, right - left, top - bottom};
}
