// Converts texts, such as the cells of tables, to typed values.
//
//   StringAndGenericTypeExchangeExtension::ToType<float>("2.5")
//   StringAndGenericTypeExchangeExtension::ToType<Rarity>("Epic")               name or number of an enumerator
//   StringAndGenericTypeExchangeExtension::ToType<std::vector<int>>("1, 2 ,3")  values separated by commas
//   StringAndGenericTypeExchangeExtension::ToType<std::optional<int>>("")       `nullopt` instead of an exception
#pragma once

#include "core/env.h"
#include "core/strings.h"
#include "engine/utf8.h"

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Thrown if a text can't be converted. The message looks like "Type mismatch: abc(Int32)".
class TypeMismatch : public std::runtime_error {
public:
    TypeMismatch(std::string_view text, std::string_view typeName);
    // Puts the place of the error, such as the row and the column, before the message.
    TypeMismatch(const TypeMismatch& error, const std::string& place) : std::runtime_error(place + ": " + error.what())
    {}
};

// Read one value from a trimmed text. If the text doesn't fit, they return false and leave `value` unchanged.
bool ReadValue(std::string_view text, bool& value);
bool ReadValue(std::string_view text, char32_t& value);
bool ReadValue(std::string_view text, float& value);
bool ReadValue(std::string_view text, double& value);
bool ReadValue(std::string_view text, std::string& value);
// Reads an integer. Accepts decimals and exponents, as in "2.7" or "1e3", and truncates the result. For unsigned types,
// also accepts negative numbers, which wrap around: -1 gives the largest value. With 8 bits, accepts neither.
bool ReadWholeNumber(std::string_view text, int bits, bool isSigned, std::int64_t& value);

template <class T>
concept WholeNumber = std::integral<T> && !std::same_as<T, bool> && !std::same_as<T, char32_t>;

template <WholeNumber Number>
bool ReadValue(std::string_view text, Number& value)
{
    std::int64_t number;
    if (!ReadWholeNumber(text, 8 * sizeof(Number), std::signed_integral<Number>, number)) return false;
    value = static_cast<Number>(number);
    return true;
}

// Reads the names or numbers of enumerators, separated by commas, and combines them with |. `find` returns the number
// of a name.
bool ReadEnumerators(std::string_view text, std::optional<int> (*find)(std::string_view name), int& value);

template <NamedEnum Enum>
bool ReadValue(std::string_view text, Enum& value)
{
    int number;
    const auto find = [](std::string_view name) -> std::optional<int> {
        const auto found = EnumFromName<Enum>(name);
        return found ? std::optional(static_cast<int>(*found)) : std::nullopt;
    };
    if (!ReadEnumerators(text, find, number)) return false;
    value = static_cast<Enum>(number);
    return true;
}

// Returns the name of a type for error messages.
template <class T>
constexpr std::string_view TypeName()
{
    if constexpr (NamedEnum<T>)
        return EnumEntries<T>::name;
    else if constexpr (std::same_as<T, bool>)
        return "Boolean";
    else if constexpr (std::same_as<T, char32_t>)
        return "Char";
    else if constexpr (std::same_as<T, std::string>)
        return "String";
    else if constexpr (std::same_as<T, float>)
        return "Single";
    else if constexpr (std::same_as<T, double>)
        return "Double";
    else if constexpr (std::signed_integral<T>)
        return sizeof(T) == 1 ? "SByte" : sizeof(T) == 2 ? "Int16" : sizeof(T) == 4 ? "Int32" : "Int64";
    else
        return sizeof(T) == 1 ? "Byte" : sizeof(T) == 2 ? "UInt16" : sizeof(T) == 4 ? "UInt32" : "UInt64";
}

template <class T>
inline constexpr bool isArray = false;
template <class T>
inline constexpr bool isArray<std::vector<T>> = true;

struct StringAndGenericTypeExchangeExtension {
    // Converts a text to T, which may also be a std::optional or a std::vector. Throws TypeMismatch if the text doesn't
    // fit.
    template <class T>
    static T ToType(std::string_view valueString)
    {
        if constexpr (isArray<T>)
            return GetTypeArray<typename T::value_type>(valueString);
        else
            return GetTypeValue<T>(valueString);
    }
    template <class T>
    static std::vector<T> ToTypeArray(const std::vector<std::string>& stringArray)
    {
        std::vector<T> values;
        for (const auto& text : stringArray) values.push_back(ToType<T>(text));
        return values;
    }

    template <class T>
    static T GetTypeValue(std::string_view valueString)
    {
        T value{};
        ReadTrimmed(TrimWhiteSpace(valueString), value);
        return value;
    }
    template <class T>
    static std::vector<T> GetTypeArray(std::string_view valueString)
    {
        std::vector<T> values(1 + std::count(valueString.begin(), valueString.end(), Env::ARRAY_CHAR_DELIMITER));
        for (T& value : values)
            ReadTrimmed(TrimWhiteSpace(StringManipulationExtension::TakePiece(valueString, Env::ARRAY_CHAR_DELIMITER)),
                        value);
        return values;
    }

private:
    template <class T>
    static void ReadTrimmed(std::string_view text, T& value)
    {
        if (!ReadValue(text, value)) throw TypeMismatch(text, TypeName<T>());
    }
    // For std::optional, a text that doesn't fit gives `nullopt`. Only an unknown enumerator still throws.
    template <class T>
    static void ReadTrimmed(std::string_view text, std::optional<T>& value)
    {
        T read{};
        if (!text.empty() && ReadValue(text, read))
            value = read;
        else if (NamedEnum<T> && !text.empty())
            throw TypeMismatch(text, TypeName<T>());
    }
};

struct StringAndNumericTypeExchangeExtension {
    // Removes all "+" from the text if `value` is positive, and all "-" if it is negative.
    static std::string ToUpDownSymbolized(std::string_view text, double value);
};
