// Small operations on numbers, and vectors and rotations read from text.
#pragma once

#include "core/arithmetic.h"
#include "engine/geometry.h"

#include <cmath>
#include <string_view>
#include <vector>

struct NumericExtension {
    // The test against `min` comes first: with min above max a value below min gives min.
    template <class T>
    static T Clamp(T value, T min, T max)
    {
        if (Compare(value, min) < 0) return min;
        return Compare(value, max) > 0 ? max : value;
    }
    // Both ends are in range.
    template <class T>
    static bool IsInRange(T value, T min, T max)
    {
        return Compare(value, min) >= 0 && Compare(value, max) <= 0;
    }

    static int Randomize(int min, int max);                            // without max
    static std::int64_t Randomize(std::int64_t min, std::int64_t max); // with max
    static float Randomize(float min, float max);                      // without max
    static double Randomize(double min, double max);                   // without max

    // 1, -1, or 0 for zero and NaN.
    template <class T>
    static int ToSign(T value)
    {
        return value > 0 ? 1 : value < 0 ? -1 : 0;
    }
    static int Pow(int value, int count) { return ToInt(std::pow(value, count)); }
    static float Pow(float value, int count) { return std::pow(value, static_cast<float>(count)); }
    static int ToLeveledValue(int seed, int level, int leveling) { return Plus(seed, Times(level, leveling)); }
    // The directions of `count` items fanned out over an arc, from its middle outwards.
    static std::vector<float> Spread(float degree, int count);
    // An empty list is an error.
    static float Average(const std::vector<float>& source);
};

// "(1, 2.5, -3)" or "1,2.5,-3"; anything else is an error.
struct Vector3Extension {
    static Vector3 ToVector3(std::string_view value);
};
// The same three numbers as angles in degrees about x, y and z.
struct QuaternionExtension {
    static Quaternion ToQuaternion(std::string_view value);
};
