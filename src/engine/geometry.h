// Vectors, rotations, colours and rectangles, in single precision as written.
// The world and the interface share one convention: x to the right, y up, degrees for angles.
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
    // The same direction with length 1; a vector too short to have one becomes zero.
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
// Each axis by itself.
constexpr Vector3 Scaled(Vector3 a, Vector3 b)
{
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}

// A step of at most this length, which ends on the destination.
inline Vector3 MoveTowards(Vector3 from, Vector3 destination, float step)
{
    const Vector3 way = destination - from;
    const float length = way.Length();
    return length <= step || length == 0 ? destination : from + way * (step / length);
}

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr bool operator==(const Quaternion&) const = default;
    // First `other`, then this.
    Quaternion operator*(const Quaternion& other) const;
    Vector3 operator*(Vector3 vector) const;
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }

    // Turns about z, then x, then y; Angles gives them back in 0..360.
    static Quaternion FromAngles(Vector3 degrees);
    Vector3 Angles() const;
    static Quaternion AboutAxis(Vector3 axis, float degrees);
    // The rotation whose z axis points along `forward` and whose y axis leans to `up`.
    static Quaternion Looking(Vector3 forward, Vector3 up = {0, 1, 0});
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// An upright box in the world.
struct Bounds {
    Vector3 center, extents; // from the middle to the sides

    constexpr bool operator==(const Bounds&) const = default;
    // Also when they only touch.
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
// What two share; without width or height when they don't meet.
Rect Intersection(const Rect& a, const Rect& b);
// The smallest around both.
Rect Union(const Rect& a, const Rect& b);
