// Ranges of numbers. FromTo checks whether a number is in the range, and MinMax returns random numbers from it.
#pragma once

#include "core/dice_roller.h"
#include "engine/fields.h"

#include <cstdint>

template <class T>
struct FromTo {
    T from = 0, to = 0;
    FIELDS(from, to)

    bool operator==(const FromTo&) const = default;
    // Returns whether a value is in the range, both ends included.
    bool Covers(T value) const { return value >= from && to >= value; }
};

using FromToInt = FromTo<int>;
using FromToLong = FromTo<std::int64_t>;

struct MinMaxInt {
    int min = 0, max = 0;
    FIELDS(min, max)

    bool operator==(const MinMaxInt&) const = default;
    // Returns a new random number at each call, both ends included.
    int value() const { return DiceRoller::RandomInt(min, max); }
};

struct MinMaxFloat {
    float min = 0, max = 0;
    FIELDS(min, max)

    bool operator==(const MinMaxFloat&) const = default;
    // Returns a new random number at each call. There are 100 possible values, from `min` to just below `max`.
    float value() const { return DiceRoller::RandomFloat(min, max); }
};
