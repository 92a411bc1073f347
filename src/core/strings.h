// Operations on texts: keywords, trimming, replacing, letter case, readable numbers and highlights.
// A missing text and an empty one are the same thing here.
#pragma once

#include "core/format.h"
#include "core/ordered_map.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

ENUM(StringModificationOption, None, UpperCase, LowerCase, Capitalize, Decapitalize)

// "Null", "Empty", "None" and "All", in any letter case, are keywords and never values.
struct StringValidationExtension {
    static bool IsMatchLowerValue(std::string_view value, std::string_view match);
    static bool IsNull(std::string_view value);  // empty or "Null"
    static bool IsEmpty(std::string_view value); // empty or "Empty"
    static bool IsNone(std::string_view value);  // empty or "None"
    static bool IsAll(std::string_view value);   // "All"
    static bool IsNullOrEmptyOrNone(std::string_view value);
    static bool IsNullOrEmptyOrAll(std::string_view value);
    // A value: neither empty nor a keyword.
    static bool IsValid(std::string_view value);
    static bool IsValid(std::string_view value, const std::vector<std::string>& validValues);
    static bool IsNotValid(std::string_view value) { return !IsValid(value); }
    static bool IsNotValie(std::string_view value, const std::vector<std::string>& validValues)
    {
        return !IsValid(value, validValues);
    }
};

struct StringManipulationExtension {
    // Takes blanks, tabs and line breaks off both ends, and nothing else.
    static std::string_view TrimHard(std::string_view value)
    {
        const auto isBlank = [](char letter) {
            return letter == ' ' || letter == '\t' || letter == '\n' || letter == '\r';
        };
        while (!value.empty() && isBlank(value.front())) value.remove_prefix(1);
        while (!value.empty() && isBlank(value.back())) value.remove_suffix(1);
        return value;
    }
    // Every occurrence of one text; an empty needle occurs nowhere.
    static std::string Replace(std::string_view haystack, std::string_view needle, std::string_view replacement);
    // Needle by needle, each with the replacement at its index or else the last one.
    static std::string Replace(std::string_view haystack, const std::vector<std::string>& needles,
                               const std::vector<std::string>& replacements);
    static std::string Replace(std::string_view haystack, const OrderedMap<std::string, std::string>& pattern);
    static std::string Wrap(std::string_view data, std::string_view before, std::string_view after);
    // Joins `text` to the result `count` - 1 times by `structure`, usually "{0}{1}".
    static std::string Repeat(std::string_view text, int count, std::string_view structure);
    static std::vector<std::string_view> Split(std::string_view text, char delimiter);
    // What stands before the next delimiter, or the whole; `text` keeps what stands behind it.
    static std::string_view TakePiece(std::string_view& text, char delimiter)
    {
        const std::string_view piece = text.substr(0, text.find(delimiter));
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        return piece;
    }
};

struct StringModificationExtension {
    static std::string ToCapitalized(std::string_view data);
    // The whole text in lower case.
    static std::string ToDecapitalized(std::string_view data);
    static std::string ToModified(std::string_view data, StringModificationOption option);
};

struct StringFormatExtension {
    static std::string ToFormatted(std::string_view format, const std::vector<std::string>& value);
};

struct StringBuildingExtension {
    static constexpr std::string_view READABLE_NUMBER_UNITS[] = {"", "K", "M", "G", "T", "P", "E"};

    // Appends the filled format and a line break.
    static std::string& AppendLineFormat(std::string& builder, std::string_view format,
                                         std::span<const FormatArgument> param);
    // Whole numbers shorten to 1.2M, cut after `floatDigit` (0 to 3) digits; floats keep that many decimals.
    static std::string ToReadableString(int number, int floatDigit);
    static std::string ToReadableString(std::int64_t number, int floatDigit);
    static std::string ToReadableString(float number, int floatDigit);
    static std::string ToReadableString(double number, int floatDigit);
    static std::string ToReadableString(std::string_view text, int floatDigit);
};

// A term that a message shows in a colour, given as six hexadecimal digits.
struct StringHighlight {
    static constexpr std::string_view FORMAT_WITHOUT_QUERY = "[{1}]{0}[-]";
    static constexpr std::string_view FORMAT_WITH_QUERY = "[{1}]{0}[-]";

    StringHighlight(std::string key, std::string colorCode, std::string queryString = {})
        : key(std::move(key)), colorCode(std::move(colorCode)), queryString(std::move(queryString))
    {}

    std::string key, colorCode, queryString;

    std::string ToString() const;
};

struct StringHighlightExtension {
    // One highlight after the other: a later key also matches inside the markup of an earlier one.
    static std::string ToHighlightedString(std::string_view message, const std::vector<StringHighlight>& data);
};

// Number formats that pad with zeros to the length of the type's largest value, so that numbers
// sort as texts.
struct ZeroPadFormat {
    static constexpr std::string_view INT32 = "D10";
    static constexpr std::string_view INT64 = "D19";
    static constexpr std::string_view SINGLE = "0.##########";
    static constexpr std::string_view DOUBLE = "0.###################";
};

struct StringArrayExchangeExtension {
    // The elements' texts with the delimiter between them.
    template <class Item>
    static std::string Join(const std::vector<Item>& array, std::string_view delimiter)
    {
        std::string text;
        for (std::size_t i = 0; i < array.size(); ++i) {
            if (i > 0) text += delimiter;
            text += ToText(array[i]);
        }
        return text;
    }
    template <class Item>
    static std::string Join(const std::vector<Item>& array, char delimiter)
    {
        return Join(array, std::string_view(&delimiter, 1));
    }
};
