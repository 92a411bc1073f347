// Arithmetic with defined results where C++ has none: conversions to integers saturate, integer operations wrap around,
// and NaN equals itself and is less than every number. Floats can use + and * directly, since the compiler flags keep
// them in single precision.
#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <type_traits>

// Truncates towards zero. Values outside the integer's range become its smallest or largest value, and NaN becomes 0.
template <std::integral Integer>
Integer Truncate(double value)
{
    using Limits = std::numeric_limits<Integer>;
    if (std::isnan(value)) return 0;
    if (value <= static_cast<double>(Limits::min())) return Limits::min();
    if (value >= static_cast<double>(Limits::max())) return Limits::max();
    return static_cast<Integer>(value);
}
inline int ToInt(double value)
{
    return Truncate<int>(value);
}
inline std::int64_t ToLong(double value)
{
    return Truncate<std::int64_t>(value);
}

// Rounds to the nearest whole number, and halves to the nearest even one: 2.5 to 2, 3.5 to 4.
inline double RoundToEven(double value)
{
    return std::nearbyint(value);
}
inline int RoundToInt(double value)
{
    return ToInt(RoundToEven(value));
}
inline float RoundToFourDecimals(float value)
{
    const double wide = value;
    return std::fabs(wide) < 1e16 ? static_cast<float>(RoundToEven(wide * 10000.0) / 10000.0) : value;
}

// These three wrap around for integers. For floats they are the plain operators.
template <class Number>
constexpr Number Plus(Number a, Number b)
{
    if constexpr (std::integral<Number>) {
        using Unsigned = std::make_unsigned_t<Number>;
        return static_cast<Number>(static_cast<Unsigned>(a) + static_cast<Unsigned>(b));
    } else {
        return a + b;
    }
}
template <class Number>
constexpr Number Minus(Number a, Number b)
{
    if constexpr (std::integral<Number>) {
        using Unsigned = std::make_unsigned_t<Number>;
        return static_cast<Number>(static_cast<Unsigned>(a) - static_cast<Unsigned>(b));
    } else {
        return a - b;
    }
}
template <class Number>
constexpr Number Times(Number a, Number b)
{
    if constexpr (std::integral<Number>) {
        return static_cast<Number>(static_cast<std::uint64_t>(a) * static_cast<std::uint64_t>(b));
    } else {
        return a * b;
    }
}

// Returns -1, 0 or 1 if `a` is less than, equal to or greater than `b`.
template <class T>
constexpr int Compare(const T& a, const T& b)
{
    if (a < b) return -1;
    if (b < a) return 1;
    if constexpr (std::floating_point<T>) {
        if (a != a) return b != b ? 0 : -1;
        if (b != b) return 1;
    }
    return 0;
}

// Returns whether two values are equal. NaN equals NaN, so that writing it again doesn't count as a change.
template <class T>
constexpr bool AreEqual(const T& a, const T& b)
{
    if constexpr (std::floating_point<T>)
        return a == b || (a != a && b != b);
    else
        return a == b;
}
