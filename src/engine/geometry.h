// Vectors, rotations, colours and rectangles. In the world and in the interface, x points to the right and y upward.
// Angles are in degrees.
#pragma once

#include <cmath>

constexpr float pi = 3.14159265f;
constexpr float degreesToRadians = pi / 180.0f;

struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2 operator+(Vector2 other) const { return {x + other.x, y + other.y}; }
    constexpr Vector2 operator-(Vector2 other) const { return {x - other.x, y - other.y}; }
    constexpr Vector2 operator*(float factor) const { return {x * factor, y * factor}; }
    constexpr bool operator==(const Vector2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3 operator+(Vector3 other) const { return {x + other.x, y + other.y, z + other.z}; }
    constexpr Vector3 operator-(Vector3 other) const { return {x - other.x, y - other.y, z - other.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
    constexpr Vector3 operator/(float divisor) const { return {x / divisor, y / divisor, z / divisor}; }
    constexpr Vector3& operator+=(Vector3 other) { return *this = *this + other; }
    constexpr Vector3& operator-=(Vector3 other) { return *this = *this - other; }
    constexpr bool operator==(const Vector3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    constexpr float LengthSquared() const { return x * x + y * y + z * z; }
    // Returns a vector of length 1 in the same direction, or zero if this one is (almost) zero.
    Vector3 Normalized() const;
};

constexpr float Dot(Vector3 a, Vector3 b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr Vector3 Cross(Vector3 a, Vector3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
constexpr Vector3 Lerp(Vector3 from, Vector3 to, float factor)
{
    return from + (to - from) * factor;
}
// Multiplies the vectors component by component.
constexpr Vector3 Scaled(Vector3 a, Vector3 b)
{
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}

// Returns the point that lies `step` closer to the destination, or the destination itself if it isn't that far away.
inline Vector3 MoveTowards(Vector3 from, Vector3 destination, float step)
{
    const Vector3 way = destination - from;
    const float length = way.Length();
    return length <= step || length == 0 ? destination : from + way * (step / length);
}

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr bool operator==(const Quaternion&) const = default;
    // Returns the rotation by `other`, followed by this one.
    Quaternion operator*(const Quaternion& other) const;
    Vector3 operator*(Vector3 vector) const;
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }

    // Convert from and to the angles about the three axes, applied in the order z, x, y. Angles() returns 0 to 360.
    static Quaternion FromAngles(Vector3 degrees);
    Vector3 Angles() const;
    static Quaternion AboutAxis(Vector3 axis, float degrees);
    // Returns the rotation that turns the z axis to `forward`, and the y axis as close to `up` as possible.
    static Quaternion Looking(Vector3 forward, Vector3 up = {0, 1, 0});
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// A box in the world, parallel to its axes.
struct Bounds {
    Vector3 center, extents; // extents are half the size

    constexpr bool operator==(const Bounds&) const = default;
    // Returns whether the boxes overlap or touch.
    bool Meets(const Bounds& other) const
    {
        const Vector3 way = center - other.center, reach = extents + other.extents;
        return std::abs(way.x) <= reach.x && std::abs(way.y) <= reach.y && std::abs(way.z) <= reach.z;
    }
};

struct Rect {
    float left = 0, bottom = 0, width = 0, height = 0;

    constexpr bool operator==(const Rect&) const = default;
    constexpr bool Contains(Vector2 point) const
    {
        return point.x >= left && point.x < left + width && point.y >= bottom && point.y < bottom + height;
    }
    constexpr Vector2 Center() const { return {left + width / 2, bottom + height / 2}; }
};

constexpr Rect BoxAround(Vector2 center, Vector2 size)
{
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}
// Returns the common part of two rectangles. If there is none, the width or height is 0.
Rect Intersection(const Rect& a, const Rect& b);
// Returns the smallest rectangle that contains both.
Rect Union(const Rect& a, const Rect& b);
