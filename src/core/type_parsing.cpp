/*
 * Reads values from the text of table cells. Each reader returns whether the whole text was
 * understood, and leaves `value` untouched if it wasn't. Real numbers try ReadShortDecimal() first
 * and std::from_chars() next; IsSmall() then tells apart the two ways of being out of range.
 * ReadWholeNumber() serves integers of different sizes and falls back on ReadReal() for notations
 * such as "1e3".
 */
#include "core/type_parsing.h"

#include <charconv>
#include <cmath>

namespace {
// A fast way to read short decimals such as "12.5", which are nearly all numbers in tables. Returns false for others.
// Both operands of the division are exact, so that the result is rounded correctly.
template <class Real>
bool ReadShortDecimal(std::string_view text, Real& value)
{
    // Eight powers are enough: a text of eight characters with a point has at most seven decimals.
    // Even the largest power is exact as a float.
    constexpr Real powers[] = {1, 10, 100, 1'000, 10'000, 100'000, 1'000'000, 10'000'000};
    if (text.size() > 8) return false;
    int digits = 0;
    std::size_t point = text.size();
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] >= '0' && text[i] <= '9')
            digits = digits * 10 + (text[i] - '0');
        else if (text[i] == '.' && point == text.size())
            point = i;
        else
            return false;
    }
    const std::size_t decimals = point == text.size() ? 0 : text.size() - point - 1;
    // A float holds whole numbers exactly up to this limit; larger ones take the slow way. The
    // second condition refuses "" and ".", which have no digit. "12.5" passes with 125 and one
    // decimal, so it becomes 125 / 10.
    if (digits >= 1 << 24 || text.size() < 1 + (point < text.size())) return false;
    value = static_cast<Real>(digits) / powers[decimals];
    return true;
}

// Returns whether a number that is out of range is too close to zero. Otherwise it is too large.
bool IsSmall(std::string_view text)
{
    const std::size_t letter = std::min(text.find_first_of("eE"), text.size());
    std::string_view power = text.substr(std::min(letter + 1, text.size()));
    if (power.starts_with('+')) power.remove_prefix(1);
    // Stays 0 if there is no exponent. If the exponent is too long even for 64 bits, its sign
    // alone decides.
    std::int64_t exponent = 0;
    if (std::from_chars(power.data(), power.data() + power.size(), exponent).ec == std::errc::result_out_of_range)
        return power.starts_with('-');
    const std::size_t point = std::min(text.find('.'), letter), first = text.find_first_of("123456789");
    // Estimates the magnitude from the exponent and the distance between the point and the first
    // digit that isn't zero. For "0.001e-400" this is -400 + 1 - 4 = -403, which is small.
    // Calculates in doubles, since integers could overflow or wrap around.
    return static_cast<double>(exponent) + static_cast<double>(point) - static_cast<double>(first) < 0;
}

template <class Real>
bool ReadReal(std::string_view text, Real& value)
{
    if (ReadShortDecimal(text, value)) return true;
    const std::size_t digits = text.starts_with('-') || text.starts_with('+') ? 1 : 0;
    // Refuses "inf" and "nan", which from_chars would accept.
    if (digits == text.size() || (text[digits] != '.' && (text[digits] < '0' || text[digits] > '9'))) return false;
    // std::from_chars() accepts no plus sign. The check above has made sure that a digit or point
    // follows, so "+-5" never gets here.
    if (text[0] == '+') return ReadReal(text.substr(1), value);
    Real read = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    // Refuses trailing characters, as in "12px".
    if (end != text.data() + text.size() || error == std::errc::invalid_argument) return false;
    if (error == std::errc::result_out_of_range) {
        if (!IsSmall(text)) return false;
        // Numbers too close to zero become 0, whereas those that are too large are refused:
        // "1e-400" is read, "1e400" isn't.
        read = 0;
    }
    if (std::isinf(read)) return false;
    value = read;
    return true;
}
}

TypeMismatch::TypeMismatch(std::string_view text, std::string_view typeName)
    // Shortens long texts, since the cell of a damaged table may contain megabytes.
    : std::runtime_error(FormatText(
          "Type mismatch: {0}({1})",
          text.size() <= 200 ? std::string(text) : std::string(FirstCharacters(text, 100)).append("…"), typeName))
{}

bool ReadValue(std::string_view text, bool& value)
{
    const auto isWord = [text](std::string_view word) {
        // Setting this bit turns an ASCII capital into its small letter.
        const auto isLetter = [](char letter, char lower) { return (letter | 0x20) == lower; };
        return std::equal(text.begin(), text.end(), word.begin(), word.end(), isLetter);
    };
    const bool isTrue = isWord("true");
    if (!isTrue && !isWord("false")) return false;
    value = isTrue;
    return true;
}

bool ReadValue(std::string_view text, char32_t& value)
{
    if (CharacterCount(text) != 1) return false;
    std::size_t position = 0;
    value = NextCharacter(text, position);
    return true;
}

bool ReadValue(std::string_view text, float& value)
{
    return ReadReal(text, value);
}

bool ReadValue(std::string_view text, double& value)
{
    return ReadReal(text, value);
}

bool ReadValue(std::string_view text, std::string& value)
{
    value.assign(text);
    return true;
}

bool ReadWholeNumber(std::string_view text, int bits, bool isSigned, std::int64_t& value)
{
    const bool isNegative = text.starts_with('-');
    std::string_view digits = text;
    if (isNegative || text.starts_with('+')) digits.remove_prefix(1);
    // The amount is read without its sign, so that even the lowest 64-bit number fits, whose
    // amount is one larger than the highest.
    std::uint64_t size = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), size);
    const bool isPlain = error == std::errc() && end == digits.data() + digits.size();
    // Types of 8 bits accept only plain digits with an optional sign, thus neither "1.0" nor
    // "1e2". If unsigned, they refuse negative numbers except "-0".
    if (bits == 8 && (!isPlain || (isNegative && !isSigned && size > 0))) return false;
    if (!isPlain) {
        double real;
        // From 2^64 on, the conversion below would be undefined. Smaller numbers lose their
        // decimals: "-2.7" becomes -2.
        if (!ReadReal(text, real) || std::fabs(real) >= 18446744073709551616.0) return false;
        size = static_cast<std::uint64_t>(std::fabs(real));
    }
    // A negative number must fit the signed type of this size, even if the type is unsigned.
    const std::uint64_t half = std::uint64_t{1} << (bits - 1);
    // Added in this order because twice `half` would overflow with 64 bits. With 8 bits, the
    // unsigned limit is 127 + 128 = 255.
    const std::uint64_t limit = isNegative ? half : isSigned ? half - 1 : half - 1 + half;
    if (size > limit) return false;
    // An unsigned 64-bit number above the signed range is returned as the negative number with the
    // same bits.
    value = static_cast<std::int64_t>(isNegative ? 0 - size : size);
    return true;
}

bool ReadEnumerators(std::string_view text, std::optional<int> (*find)(std::string_view name), int& value)
{
    if (const auto found = find(text)) { // usually there is only one name
        value = *found;
        return true;
    }
    // Combines the bits of all pieces: names for 1 and 4 give 5, as does "1,4". Numbers needn't
    // belong to an enumerator.
    int joined = 0;
    for (const auto piece : StringManipulationExtension::Split(text, ',')) {
        const std::string_view name = TrimWhiteSpace(piece);
        int number;
        if (const auto found = find(name)) {
            joined |= *found;
        } else {
            const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
            if (error != std::errc() || end != name.data() + name.size()) return false;
            joined |= number;
        }
    }
    value = joined;
    return true;
}

std::string StringAndNumericTypeExchangeExtension::ToUpDownSymbolized(std::string_view text, double value)
{
    std::string result(text);
    // Removes every plus sign, not just a leading one; negative values lose their minus signs
    // instead. With 0, the text stays as it is.
    if (value > 0) std::erase(result, '+');
    if (value < 0) std::erase(result, '-');
    return result;
}
