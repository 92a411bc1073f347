// A number that is put between its bounds whenever it is written, and that can return to a default.
#pragma once

#include "core/numeric.h"

class IResettable {
public:
    virtual ~IResettable() = default;
    virtual void Reset() = 0;
};

template <class T>
class ClampedValue : public IResettable {
public:
    // The value starts as the default. A default of 0 stands as it is, even outside the bounds: only a
    // write that changes the value clamps it.
    ClampedValue(T min, T max, T defaultValue = 0) : minimum(min), maximum(max), standard(defaultValue)
    {
        SetValue(defaultValue);
    }

    T min() const { return minimum; }
    T max() const { return maximum; }
    T defaultValue() const { return standard; }
    T value() const { return current; }

    // New bounds leave the value alone until it is written again.
    void SetMin(T value) { minimum = value; }
    void SetMax(T value) { maximum = value; }
    void SetDefaultValue(T value) { standard = value; }
    void SetValue(T value)
    {
        if (!AreEqual(current, value)) current = GetClampedValue(value);
    }
    T GetClampedValue(T value) const { return NumericExtension::Clamp(value, minimum, maximum); }
    void Reset() override { SetValue(standard); }

    // The share of the maximum; 1 when there is none.
    float factor() const
    {
        if (!(maximum > 0)) return 1;
        if constexpr (sizeof(T) == 8)
            return static_cast<float>(static_cast<double>(current) / maximum);
        else
            return static_cast<float>(current) / static_cast<float>(maximum);
    }
    float percent() const { return factor() * 100; }

    // A new draw between the bounds at each call; whole numbers include the upper one.
    T randomValue() const
    {
        if constexpr (std::is_same_v<T, int>)
            return NumericExtension::Randomize(minimum,
                                               maximum == std::numeric_limits<int>::max() ? maximum : maximum + 1);
        else
            return NumericExtension::Randomize(minimum, maximum);
    }

private:
    T minimum, maximum, standard;
    T current = 0;
};

using ClampedInt = ClampedValue<int>;
using ClampedLong = ClampedValue<std::int64_t>;
using ClampedFloat = ClampedValue<float>;
using ClampedDouble = ClampedValue<double>;
