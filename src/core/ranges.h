// Ranges of numbers: FromTo tells what lies inside, MinMax draws from it.
#pragma once

#include "core/dice_roller.h"
#include "engine/fields.h"

#include <cstdint>

template <class T>
struct FromTo {
    T from = 0, to = 0;
    FIELDS(from, to)

    bool operator==(const FromTo&) const = default;
    // Both ends are inside.
    bool Covers(T value) const { return value >= from && to >= value; }
};

using FromToInt = FromTo<int>;
using FromToLong = FromTo<std::int64_t>;

struct MinMaxInt {
    int min = 0, max = 0;
    FIELDS(min, max)

    bool operator==(const MinMaxInt&) const = default;
    // A new draw at each call, both ends included.
    int value() const { return DiceRoller::RandomInt(min, max); }
};

struct MinMaxFloat {
    float min = 0, max = 0;
    FIELDS(min, max)

    bool operator==(const MinMaxFloat&) const = default;
    // A new draw at each call, in hundredths of the span; never the upper end.
    float value() const { return DiceRoller::RandomFloat(min, max); }
};
