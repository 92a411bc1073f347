/*
 * Does the arithmetic of vectors, rotations and rectangles. Rotations are converted to glm's
 * quaternions, computed there and converted back. FromAngles and Angles must agree on one order of
 * turns, and Looking relies on Normalized giving zero for a vector without a direction.
 */
#include "platform/geometry.h"

#include <glm/gtc/quaternion.hpp>

#include <algorithm>

Vector3 Vector3::Normalized() const
{
    const float length = Length();
    return length > 1e-5f ? *this / length : Vector3{};
}

static glm::quat ToLibrary(const Quaternion& q)
{
    // The library's constructor takes w first, whereas Quaternion lists it last.
    return {q.w, q.x, q.y, q.z};
}
static glm::vec3 ToLibrary(Vector3 vector)
{
    return {vector.x, vector.y, vector.z};
}
static Quaternion FromLibrary(const glm::quat& q)
{
    return {q.x, q.y, q.z, q.w};
}

Quaternion Quaternion::operator*(const Quaternion& other) const
{
    return FromLibrary(ToLibrary(*this) * ToLibrary(other));
}

Vector3 Quaternion::operator*(Vector3 vector) const
{
    const glm::vec3 turned = ToLibrary(*this) * ToLibrary(vector);
    return {turned.x, turned.y, turned.z};
}

Quaternion Quaternion::AboutAxis(Vector3 axis, float degrees)
{
    return FromLibrary(glm::angleAxis(glm::radians(degrees), ToLibrary(axis.Normalized())));
}

Quaternion Quaternion::FromAngles(Vector3 degrees)
{
    // The rightmost turn acts first: z, then x, then y. Angles takes the rotation apart in this
    // order, so both must change together.
    return AboutAxis({0, 1, 0}, degrees.y) * AboutAxis({1, 0, 0}, degrees.x) * AboutAxis({0, 0, 1}, degrees.z);
}

Vector3 Quaternion::Angles() const
{
    // Rounding can push the sine slightly beyond 1, where asin would give no number.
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
        // Negative angles move up by a full turn: -90 becomes 270.
        return degrees < 0 ? degrees + 360 : degrees;
    };
    return {toDegrees(radians.x), toDegrees(radians.y), toDegrees(radians.z)};
}

Quaternion Quaternion::Looking(Vector3 forward, Vector3 up)
{
    forward = forward.Normalized();
    if (forward == Vector3{}) return {};
    Vector3 right = Cross(up, forward).Normalized();
    // With `up` along `forward` the cross product is zero, so another axis takes its place: z when
    // looking steeply up or down, else y.
    if (right == Vector3{})
        right = Cross(std::abs(forward.y) > 0.9f ? Vector3{0, 0, 1} : Vector3{0, 1, 0}, forward).Normalized();
    // The given `up` may lean; the matrix needs three axes at right angles.
    up = Cross(forward, right);
    return FromLibrary(glm::quat_cast(glm::mat3(ToLibrary(right), ToLibrary(up), ToLibrary(forward))));
}

Rect Intersection(const Rect& a, const Rect& b)
{
    const float left = std::max(a.left, b.left), bottom = std::max(a.bottom, b.bottom);
    const float right = std::min(a.left + a.width, b.left + b.width);
    const float top = std::min(a.bottom + a.height, b.bottom + b.height);
    // Rectangles apart give size 0, not a negative one: 0 to 10 and 20 to 30 have left 20 and
    // right 10.
    return {left, bottom, std::max(0.0f, right - left), std::max(0.0f, top - bottom)};
}

Rect Union(const Rect& a, const Rect& b)
{
    // An empty rectangle counts too: its corner still widens the result.
    const float left = std::min(a.left, b.left), bottom = std::min(a.bottom, b.bottom);
    const float right = std::max(a.left + a.width, b.left + b.width);
    const float top = std::max(a.bottom + a.height, b.bottom + b.height);
    return {left, bottom, right - left, top - bottom};
}
