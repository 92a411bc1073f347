// Operations on texts: keywords, trimming, replacing, upper and lower case, readable numbers and highlights.
#pragma once

#include "core/format.h"
#include "core/ordered_map.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

ENUM(StringModificationOption, None, UpperCase, LowerCase, Capitalize, Decapitalize)
ENUM(StringEscapeOption, None, All, Quote, SingleQuote, DoubleQuote)

// In tables, "Null", "Empty", "None" and "All" are keywords in upper or lower case. They mean that there is no value;
// "All" is also the wildcard of filters.
struct StringValidationExtension {
    static bool IsMatchLowerValue(std::string_view value, std::string_view match);
    static bool IsNull(std::string_view value);  // empty or "Null"
    static bool IsEmpty(std::string_view value); // empty or "Empty"
    static bool IsNone(std::string_view value);  // empty or "None"
    static bool IsAll(std::string_view value);   // "All"
    static bool IsNullOrEmptyOrNone(std::string_view value);
    static bool IsNullOrEmptyOrAll(std::string_view value);
    // Return whether a text is a value: neither empty nor a keyword and, in the second form, one of `validValues`.
    static bool IsValid(std::string_view value);
    static bool IsValid(std::string_view value, const std::vector<std::string>& validValues);
    static bool IsNotValid(std::string_view value) { return !IsValid(value); }
    static bool IsNotValie(std::string_view value, const std::vector<std::string>& validValues)
    {
        return !IsValid(value, validValues);
    }
};

struct StringManipulationExtension {
    // Removes blanks, tabs and line breaks from both ends. Keeps other white space, such as non-breaking spaces.
    static std::string_view TrimHard(std::string_view value)
    {
        const auto isBlank = [](char letter) {
            return letter == ' ' || letter == '\t' || letter == '\n' || letter == '\r';
        };
        while (!value.empty() && isBlank(value.front())) value.remove_prefix(1);
        while (!value.empty() && isBlank(value.back())) value.remove_suffix(1);
        return value;
    }
    // Replaces all occurrences of `needle`, unless it is empty.
    static std::string Replace(std::string_view haystack, std::string_view needle, std::string_view replacement);
    // Replaces one needle after the other by the replacement with the same index. If there are fewer replacements, the
    // last one serves for the remaining needles.
    static std::string Replace(std::string_view haystack, const std::vector<std::string>& needles,
                               const std::vector<std::string>& replacements);
    static std::string Replace(std::string_view haystack, const OrderedMap<std::string, std::string>& pattern);
    static std::string Wrap(std::string_view data, std::string_view before, std::string_view after);
    // Repeats the text `count` times, but at least once. `structure` is the format that appends the next copy, usually
    // "{0}{1}".
    static std::string Repeat(std::string_view text, int count, std::string_view structure);
    static std::vector<std::string_view> Split(std::string_view text, char delimiter);
    // Cuts off the part before the next delimiter and returns it. Afterwards, `text` is the part after the delimiter,
    // or empty if there was none.
    static std::string_view TakePiece(std::string_view& text, char delimiter)
    {
        const std::string_view piece = text.substr(0, text.find(delimiter));
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        return piece;
    }
};

struct StringModificationExtension {
    static std::string ToCapitalized(std::string_view data);
    // Converts the whole text to lower case, not only its first character.
    static std::string ToDecapitalized(std::string_view data);
    static std::string ToModified(std::string_view data, StringModificationOption option);
};

// Escapes nothing yet: every function returns its text unchanged, whatever the option.
struct StringEscapeExtension {
    static std::string EscapeSingleQuote(std::string_view data)
    {
        return Escape(data, StringEscapeOption::SingleQuote);
    }
    static std::string EscapeDoubleQuote(std::string_view data)
    {
        return Escape(data, StringEscapeOption::DoubleQuote);
    }
    static std::string Escape(std::string_view data, StringEscapeOption) { return std::string(data); }
};

struct StringFormatExtension {
    static std::string ToFormatted(std::string_view format, const std::vector<std::string>& value);
};

struct StringBuildingExtension {
    static constexpr std::string_view READABLE_NUMBER_UNITS[] = {"", "K", "M", "G", "T", "P", "E"};

    // Appends the formatted text and a line break.
    static std::string& AppendLineFormat(std::string& builder, std::string_view format,
                                         std::span<const FormatArgument> param);
    // Shorten whole numbers without rounding: if `floatDigit` is 1, 1299999 becomes "1.2M". It can be 0 to 3. Floats
    // aren't shortened, but rounded to `floatDigit` decimals.
    static std::string ToReadableString(int number, int floatDigit);
    static std::string ToReadableString(std::int64_t number, int floatDigit);
    static std::string ToReadableString(float number, int floatDigit);
    static std::string ToReadableString(double number, int floatDigit);
    static std::string ToReadableString(std::string_view text, int floatDigit);
};

// A word that messages show in a colour, which has six hexadecimal digits. `queryString` has no effect yet.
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
    // Colours the words one after the other. Beware: a word that also occurs in the markup of an earlier one is
    // replaced there, too.
    static std::string ToHighlightedString(std::string_view message, const std::vector<StringHighlight>& data);
};

// Number formats for sort keys. INT32 and INT64 add leading zeros, so that the texts sort like the numbers. SINGLE and
// DOUBLE don't.
struct ZeroPadFormat {
    static constexpr std::string_view INT32 = "D10";
    static constexpr std::string_view INT64 = "D19";
    static constexpr std::string_view SINGLE = "0.##########";
    static constexpr std::string_view DOUBLE = "0.###################";
};

struct StringArrayExchangeExtension {
    // Converts the elements to text and joins them with the delimiter.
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
