// Numbers as text, and texts with placeholders. The result never depends on the machine's language.
//
//   FormatText("{0}_{1}", model, star)              "Aldra_5"
//   FormatText("{0:N0} / {1:F1}", 12345, 0.25f)     "12,345 / 0.3"
//   ToText(0.25f, "P0")                             "25%"
#pragma once

#include "engine/enum.h"

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

// A type that knows its own formats, such as a date (dates.h).
template <class T>
concept SelfFormatting = requires(const T& value, std::string_view format)
{
    {
        FormatValue(value, format)
        } -> std::same_as<std::string>;
};

// One value to format: a text, a number, a flag ("True", "False"), an enumerator (its name) or one
// that formats itself. It refers to what it was made from.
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

// A value in a number format; a text stays as it is. Without a format floats show up to 7 digits
// and doubles up to 15. Halves round away from zero.
//   "N0" 12,345   "F2" 1.50   "D3" 007   "P0" 25%   "G" as without a format
//   or a pattern: "0" a digit, "#" a digit if there is one, "." "," "%", ";" before the pattern for
//   negative numbers and the one for zero, quoted or other characters as they stand: "##:" 12:
std::string ToText(const FormatArgument& value, std::string_view format = {});

// Fills {0}, {1:N0}, {2,-8} … with the arguments. "{{" is a brace. A placeholder that is malformed
// or has no argument stays as it is written.
std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Values>
std::string FormatText(std::string_view format, const Values&... values)
{
    const std::initializer_list<FormatArgument> arguments = {FormatArgument(values)...};
    return FormatList(format, {arguments.begin(), arguments.size()});
}
