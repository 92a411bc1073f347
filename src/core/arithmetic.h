// The game's arithmetic where the language leaves a choice: conversions saturate, integers wrap,
// a NaN equals itself and lies below every number. Plain + and * of floats need nothing from here:
// the build keeps them in single precision as written.
#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <type_traits>

// Truncates toward zero; what lies outside the range becomes its end, and NaN becomes 0.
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

// The nearest whole number, halves to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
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

// Integer arithmetic that wraps around; floating-point arithmetic as it is.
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

// -1, 0 or 1. A NaN equals itself and compares below every number.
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

// Whether writing one over the other would change nothing: NaN equals NaN, and 0 equals -0.
template <class T>
constexpr bool AreEqual(const T& a, const T& b)
{
    if constexpr (std::floating_point<T>)
        return a == b || (a != a && b != b);
    else
        return a == b;
}
