// Arithmetic for amounts. Results that are too large or too small become the largest or smallest number, and don't wrap
// around.
#pragma once

#include <cstdint>
#include <limits>

constexpr std::int64_t Saturate(__int128 value)
{
    using Limits = std::numeric_limits<std::int64_t>;
    return value > Limits::max() ? Limits::max() : value < Limits::min() ? Limits::min() : std::int64_t(value);
}
constexpr std::int64_t SaturatedPlus(std::int64_t a, std::int64_t b)
{
    return Saturate(__int128(a) + b);
}
constexpr std::int64_t SaturatedMinus(std::int64_t a, std::int64_t b)
{
    return Saturate(__int128(a) - b);
}
constexpr std::int64_t SaturatedTimes(std::int64_t a, std::int64_t b)
{
    return Saturate(__int128(a) * b);
}
