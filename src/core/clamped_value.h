// A number that is clamped whenever it is set, and that can be reset to a default.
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
    // The value begins with the default. A default of 0 isn't clamped, even if it lies outside the bounds.
    ClampedValue(T min, T max, T defaultValue = 0) : minimum(min), maximum(max), _default(defaultValue)
    {
        SetValue(defaultValue);
    }

    T min() const { return minimum; }
    T max() const { return maximum; }
    T defaultValue() const { return _default; }
    T value() const { return current; }

    // New bounds don't affect the current value. They only apply when SetValue() next changes it.
    void SetMin(T value) { minimum = value; }
    void SetMax(T value) { maximum = value; }
    void SetDefaultValue(T value) { _default = value; }
    void SetValue(T value)
    {
        if (!AreEqual(current, value)) current = GetClampedValue(value);
    }
    T GetClampedValue(T value) const { return NumericExtension::Clamp(value, minimum, maximum); }
    void Reset() override { SetValue(_default); }

    // Returns value ÷ maximum, or 1 if the maximum isn't positive.
    float factor() const
    {
        if (!(maximum > 0)) return 1;
        if constexpr (sizeof(T) == 8)
            return static_cast<float>(static_cast<double>(current) / maximum);
        else
            return static_cast<float>(current) / static_cast<float>(maximum);
    }
    float percent() const { return factor() * 100; }

    // Returns a new random number between the bounds. Floating-point numbers never reach the upper bound.
    T randomValue() const
    {
        if constexpr (std::is_same_v<T, int>)
            return NumericExtension::Randomize(minimum,
                                               maximum == std::numeric_limits<int>::max() ? maximum : maximum + 1);
        else
            return NumericExtension::Randomize(minimum, maximum);
    }

private:
    T minimum, maximum, _default;
    T current = 0;
};

using ClampedInt = ClampedValue<int>;
using ClampedLong = ClampedValue<std::int64_t>;
using ClampedFloat = ClampedValue<float>;
using ClampedDouble = ClampedValue<double>;
