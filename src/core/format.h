// Turns numbers into text and fills placeholders. The result doesn't depend on the system's language.
//
//   FormatText("{0}_{1}", model, star)              "Aldra_5"
//   FormatText("{0:N0} / {1:F1}", 12345, 0.25f)     "12,345 / 0.3"
//   ToText(0.25f, "P0")                             "25%"
//
// Formats of numbers, with the number of decimals or digits:
//   N0   12,345    separates thousands
//   F2   1.50
//   P0   25%
//   D3   007
//   G    1.5       the default: up to 7 significant digits for floats, and 15 for doubles
// An unknown letter, such as X, logs an error and counts as G. Any other format is a pattern:
//   0    a digit                                 #,##0   12,345
//   #    a digit, if the number has one there    0.0#    1.5
//   %    a percentage                            0%      25%
//   ;    separates the patterns for positive numbers, negative numbers and zero
// Other characters are copied. Those above need a backslash before them, or quotes around them. Halves are rounded away
// from zero.
#pragma once

#include "engine/enum.h"

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

// A type with formats of its own. It needs a function FormatValue, as DateTime has in dates.h.
template <class T>
concept SelfFormatting = requires(const T& value, std::string_view format)
{
    {
        FormatValue(value, format)
        } -> std::same_as<std::string>;
};

// A value to format: a text, a number, a bool ("True" or "False"), an enumerator (its name) or a SelfFormatting type.
// Only pass it on, don't store it: it may point to the original value.
class FormatArgument {
public:
    enum class Kind { Text, Integer, Unsigned, Single, Double, Other };

    FormatArgument(std::string_view text) : text(text) {}
    FormatArgument(const std::string& text) : text(text) {}
    FormatArgument(const char* text) : text(text) {}
    FormatArgument(std::same_as<bool> auto flag) : text(flag ? "True" : "False") {}
    FormatArgument(std::signed_integral auto number) : kind(Kind::Integer), integer(number) {}
    FormatArgument(std::unsigned_integral auto number) requires(!std::same_as<decltype(number), bool>)
        : kind(Kind::Unsigned), integer(static_cast<std::int64_t>(number))
    {}
    FormatArgument(float number) : kind(Kind::Single), real(number) {}
    FormatArgument(double number) : kind(Kind::Double), real(number) {}
    template <NamedEnum Enum>
    FormatArgument(Enum value) : text(EnumName(value))
    {
        if (text.empty()) *this = static_cast<int>(value);
    }
    template <SelfFormatting T>
    FormatArgument(const T& value)
        : kind(Kind::Other), other(&value), formatOther([](const void* other, std::string_view format) {
              return FormatValue(*static_cast<const T*>(other), format);
          })
    {}

    Kind kind = Kind::Text;
    std::string_view text;
    std::int64_t integer = 0;
    double real = 0;
    const void* other = nullptr;
    std::string (*formatOther)(const void* other, std::string_view format) = nullptr;
};

// Returns the value as text. The format only affects numbers and SelfFormatting types.
std::string ToText(const FormatArgument& value, std::string_view format = {});

// Replaces placeholders by the arguments: {0}, {1:N0} with a number format, or {2,-8} padded with blanks to 8
// characters (8 right-aligned, -8 left-aligned). "{{" gives a brace. Placeholders that are invalid or have no argument
// stay as they are.
std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Values>
std::string FormatText(std::string_view format, const Values&... values)
{
    const std::initializer_list<FormatArgument> arguments = {FormatArgument(values)...};
    return FormatList(format, {arguments.begin(), arguments.size()});
}
