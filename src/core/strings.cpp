/*
 * Tests, rewrites and shortens texts without keeping any state. The keyword tests all rest on
 * IsMatchLowerValue(), and IsValid() combines them. The replacements with several needles and the
 * highlights apply the simple Replace() again and again, each time to the previous result, so
 * their order matters. Readable numbers are first formatted as text and then cut at their commas
 * and decimal point by Split().
 */
#include "core/strings.h"

#include "core/env.h"
#include "engine/utf8.h"

#include <algorithm>

bool StringValidationExtension::IsMatchLowerValue(std::string_view value, std::string_view match)
{
    // Each text has its own position, since the upper and lower case of a letter may take
    // different numbers of bytes in UTF-8.
    std::size_t i = 0, j = 0;
    while (i < value.size() && j < match.size())
        if (ToLower(NextCharacter(value, i)) != ToLower(NextCharacter(match, j))) return false;
    // Both texts must be used up. Otherwise a mere beginning such as "Nu" would match "Null".
    return i == value.size() && j == match.size();
}

bool StringValidationExtension::IsNull(std::string_view value)
{
    return value.empty() || IsMatchLowerValue(value, Env::STRING_KEYWORD_NULL);
}

bool StringValidationExtension::IsEmpty(std::string_view value)
{
    return value.empty() || IsMatchLowerValue(value, Env::STRING_KEYWORD_EMPTY);
}

bool StringValidationExtension::IsNone(std::string_view value)
{
    return value.empty() || IsMatchLowerValue(value, Env::STRING_KEYWORD_NONE);
}

bool StringValidationExtension::IsAll(std::string_view value)
{
    // Has no test for an empty text, unlike IsNull(), IsEmpty() and IsNone(), so that a missing
    // value doesn't count as the wildcard.
    return IsMatchLowerValue(value, Env::STRING_KEYWORD_ALL);
}

bool StringValidationExtension::IsNullOrEmptyOrNone(std::string_view value)
{
    return IsNull(value) || IsEmpty(value) || IsNone(value);
}

bool StringValidationExtension::IsNullOrEmptyOrAll(std::string_view value)
{
    return IsNull(value) || IsEmpty(value) || IsAll(value);
}

bool StringValidationExtension::IsValid(std::string_view value)
{
    return !IsNullOrEmptyOrNone(value) && !IsAll(value);
}

bool StringValidationExtension::IsValid(std::string_view value, const std::vector<std::string>& validValues)
{
    // The list is compared exactly, although keywords match in any case. A keyword is refused even
    // if the list contains it.
    return IsValid(value) && std::find(validValues.begin(), validValues.end(), value) != validValues.end();
}

std::string StringManipulationExtension::Replace(std::string_view haystack, std::string_view needle,
                                                 std::string_view replacement)
{
    // An empty needle is found at every position without moving `start` forward, so the loop below
    // would never end.
    if (needle.empty()) return std::string(haystack);
    std::string result;
    std::size_t start = 0;
    // Goes on behind the match in the original text, so a replacement that contains the needle
    // isn't replaced again. In "aaa", the needle "aa" is found once and the last "a" stays.
    for (std::size_t found; (found = haystack.find(needle, start)) != std::string_view::npos;
         start = found + needle.size())
        result.append(haystack, start, found - start).append(replacement);
    return result.append(haystack, start);
}

std::string StringManipulationExtension::Replace(std::string_view haystack, const std::vector<std::string>& needles,
                                                 const std::vector<std::string>& replacements)
{
    std::string result(haystack);
    // Without replacements, `size() - 1` below would wrap around and the index would be out of
    // bounds.
    if (replacements.empty()) return result;
    // Later needles also see what earlier ones inserted: "a" to "b" followed by "b" to "c" turns
    // "a" into "c".
    for (std::size_t i = 0; i < needles.size(); ++i)
        result = Replace(result, needles[i], replacements[std::min(i, replacements.size() - 1)]);
    return result;
}

std::string StringManipulationExtension::Replace(std::string_view haystack,
                                                 const OrderedMap<std::string, std::string>& pattern)
{
    std::string result(haystack);
    for (const auto& [needle, replacement] : pattern) result = Replace(result, needle, replacement);
    return result;
}

std::string StringManipulationExtension::Wrap(std::string_view data, std::string_view before, std::string_view after)
{
    return std::string(before).append(data).append(after);
}

std::string StringManipulationExtension::Repeat(std::string_view text, int count, std::string_view structure)
{
    std::string result(text);
    // Starts at 1 because `result` already holds the first copy. With the structure "{0}, {1}" and
    // a count of 3, "x" becomes "x, x, x".
    for (int i = 1; i < count; ++i) result = FormatText(structure, result, text);
    return result;
}

std::vector<std::string_view> StringManipulationExtension::Split(std::string_view text, char delimiter)
{
    // The pieces point into `text`, so its characters must outlive them. There is always at least
    // one piece: an empty text gives one empty piece, which lets ToReadableString() use index 0
    // unchecked.
    std::vector<std::string_view> pieces;
    pieces.reserve(1 + static_cast<std::size_t>(std::count(text.begin(), text.end(), delimiter)));
    for (std::size_t start = 0;;) {
        const std::size_t end = text.find(delimiter, start);
        // For the last piece `end` is npos, and substr() limits the huge length to what is left.
        pieces.push_back(text.substr(start, end - start));
        if (end == std::string_view::npos) return pieces;
        start = end + 1;
    }
}

std::string StringModificationExtension::ToCapitalized(std::string_view data)
{
    if (data.empty()) return {};
    std::size_t rest = 0;
    std::string result;
    // NextCharacter() moves `rest` behind the first character, which may have several bytes. The
    // remainder is then copied unchanged.
    AppendCharacter(result, ToUpper(NextCharacter(data, rest)));
    return result.append(data, rest);
}

std::string StringModificationExtension::ToDecapitalized(std::string_view data)
{
    return ToLower(data);
}

std::string StringModificationExtension::ToModified(std::string_view data, StringModificationOption option)
{
    switch (option) {
    case StringModificationOption::UpperCase: return ToUpper(data);
    case StringModificationOption::LowerCase:
    case StringModificationOption::Decapitalize: return ToLower(data);
    case StringModificationOption::Capitalize: return ToCapitalized(data);
    default: return std::string(data);
    }
}

std::string StringFormatExtension::ToFormatted(std::string_view format, const std::vector<std::string>& value)
{
    return FormatList(format, std::vector<FormatArgument>(value.begin(), value.end()));
}

std::string& StringBuildingExtension::AppendLineFormat(std::string& builder, std::string_view format,
                                                       std::span<const FormatArgument> param)
{
    return builder.append(FormatList(format, param)).append(Env::NEW_LINE);
}

std::string StringBuildingExtension::ToReadableString(int number, int floatDigit)
{
    // "N0" puts commas between the thousands, and the overload for texts derives the unit from the
    // number of groups.
    return ToReadableString(ToText(number, "N0"), floatDigit);
}

std::string StringBuildingExtension::ToReadableString(std::int64_t number, int floatDigit)
{
    return ToReadableString(ToText(number, "N0"), floatDigit);
}

std::string StringBuildingExtension::ToReadableString(float number, int floatDigit)
{
    // Builds a format such as "F2", which sets no commas. The text is therefore a single group and
    // gets no unit.
    return ToReadableString(ToText(number, FormatText("F{0}", floatDigit)), floatDigit);
}

std::string StringBuildingExtension::ToReadableString(double number, int floatDigit)
{
    return ToReadableString(ToText(number, FormatText("F{0}", floatDigit)), floatDigit);
}

std::string StringBuildingExtension::ToReadableString(std::string_view text, int floatDigit)
{
    const auto parts = StringManipulationExtension::Split(text, '.');
    const std::size_t digits = std::max(floatDigit, 0);
    const auto groups = StringManipulationExtension::Split(parts[0], ',');
    std::string result(groups[0]);
    // The digits behind the point come from the second group or, if there is none, from the
    // decimals. With one digit, "1,299,999" has the groups "1", "299" and "999", which gives "1",
    // ".2" and the third unit, "M". Zeros are kept: "1,000" becomes "1.0K".
    const std::string_view behind = groups.size() > 1 ? groups[1] : parts.size() > 1 ? parts[1] : "";
    if (digits > 0 && !behind.empty()) result.append(".").append(behind.substr(0, digits));
    // The largest 64-bit number has seven groups, which is just the last unit. Longer texts keep
    // that unit, as the index is limited to the table.
    return result.append(READABLE_NUMBER_UNITS[std::min(groups.size(), std::size(READABLE_NUMBER_UNITS)) - 1]);
}

std::string StringHighlight::ToString() const
{
    return queryString.empty() ? FormatText(FORMAT_WITHOUT_QUERY, key, colorCode)
                               : FormatText(FORMAT_WITH_QUERY, key, colorCode, queryString);
}

std::string StringHighlightExtension::ToHighlightedString(std::string_view message,
                                                          const std::vector<StringHighlight>& data)
{
    std::string result(message);
    // A highlight with an empty key changes nothing, because Replace() ignores empty needles.
    for (const auto& highlight : data)
        result = StringManipulationExtension::Replace(result, highlight.key, highlight.ToString());
    return result;
}
