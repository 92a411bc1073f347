// Operations on numbers, and functions that read vectors and rotations from text.
#pragma once

#include "core/arithmetic.h"
#include "engine/geometry.h"

#include <cmath>
#include <string_view>
#include <vector>

struct NumericExtension {
    // Limits a value to a range. If `min` is greater than `max`, returns `min` for values below it and `max` for
    // others.
    template <class T>
    static T Clamp(T value, T min, T max)
    {
        if (Compare(value, min) < 0) return min;
        return Compare(value, max) > 0 ? max : value;
    }
    // Returns whether a value lies between `min` and `max`, both included.
    template <class T>
    static bool IsInRange(T value, T min, T max)
    {
        return Compare(value, min) >= 0 && Compare(value, max) <= 0;
    }

    static int Randomize(int min, int max);                            // below `max`, unless both are equal
    static std::int64_t Randomize(std::int64_t min, std::int64_t max); // up to and including `max`
    static float Randomize(float min, float max);                      // below `max`
    static double Randomize(double min, double max);                   // below `max`

    // Returns 1 for positive numbers, -1 for negative ones, and 0 for zero and NaN.
    template <class T>
    static int ToSign(T value)
    {
        return value > 0 ? 1 : value < 0 ? -1 : 0;
    }
    static int Pow(int value, int count) { return ToInt(std::pow(value, count)); }
    static float Pow(float value, int count) { return std::pow(value, static_cast<float>(count)); }
    static int ToLeveledValue(int seed, int level, int leveling) { return Plus(seed, Times(level, leveling)); }
    // Returns the angles of `count` items that fan out over an arc of `degree`, beginning with the middle.
    static std::vector<float> Spread(float degree, int count);
    // Throws if the list is empty.
    static float Average(const std::vector<float>& source);
};

// Reads "(1, 2.5, -3)" or "1,2.5,-3". Throws if the text doesn't begin with three numbers.
struct Vector3Extension {
    static Vector3 ToVector3(std::string_view value);
};
// Reads three numbers as above, which are angles in degrees about the x, y and z axes.
struct QuaternionExtension {
    static Quaternion ToQuaternion(std::string_view value);
};
