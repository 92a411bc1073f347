// Every number is converted to decimal digits first. Rounding, grouping and patterns then work on these digits, so that
// 2.675 rounds to 2.68 although its binary value is slightly smaller.
#include "core/format.h"

#include "engine/log.h"
#include "engine/utf8.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <vector>

namespace {
// The number 0.digits × 10^point. Zero has no digits.
struct Decimal {
    bool negative = false;
    std::string digits;
    // May be negative or exceed the number of digits: 0.005 is "5" with point −2, and 1200 is "12"
    // with point 4.
    int point = 0;

    void StripZeros()
    {
        digits.erase(digits.find_last_not_of('0') + 1);
        const std::size_t leading = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, leading);
        // Each leading zero that is removed moves the point: "025" with point 2 becomes "25" with
        // point 1, which is still 2.5.
        point = digits.empty() ? 0 : point - static_cast<int>(leading);
        if (digits.empty()) negative = false;
    }

    // Rounds to this many decimals, and halves away from zero.
    void Round(int decimals)
    {
        // The number of leading digits that stay. For 2.675 with 2 decimals, it is 1 + 2 = 3, and
        // the digit behind them, 5, rounds 267 up to 268.
        const int kept = point + decimals;
        if (kept >= static_cast<int>(digits.size())) return;
        const bool up = kept >= 0 && digits[kept] >= '5';
        digits.resize(std::max(kept, 0));
        if (up) {
            // The additional zero takes the last carry and stops the loop below. 9.99 with 1
            // decimal goes from "99" to "099" and then to "100". With the point moved by one, this
            // is 10.
            digits.insert(digits.begin(), '0');
            ++point;
            std::size_t last = digits.size() - 1;
            while (digits[last] == '9') digits[last--] = '0';
            ++digits[last];
        }
        StripZeros();
    }

    std::string Whole() const
    {
        if (point <= 0) return {};
        std::string whole = digits.substr(0, point);
        whole.resize(point, '0');
        return whole;
    }
    std::string Fraction() const
    {
        if (digits.empty() || point >= static_cast<int>(digits.size())) return {};
        // Between the decimal point and the first digit, there are −point zeros: "5" with point −2
        // gives "005".
        return point >= 0 ? digits.substr(point) : std::string(-point, '0') + digits;
    }
};

Decimal ToDecimal(const FormatArgument& value)
{
    char buffer[64];
    Decimal decimal;
    if (value.kind == FormatArgument::Kind::Integer || value.kind == FormatArgument::Kind::Unsigned) {
        const auto bits = static_cast<std::uint64_t>(value.integer);
        decimal.negative = value.kind == FormatArgument::Kind::Integer && value.integer < 0;
        // Negates as unsigned, because the smallest 64-bit integer has no positive counterpart.
        const char* end = std::to_chars(buffer, std::end(buffer), decimal.negative ? 0 - bits : bits).ptr;
        decimal.digits.assign(buffer, static_cast<std::size_t>(end - buffer));
        decimal.point = static_cast<int>(decimal.digits.size());
    } else {
        decimal.negative = std::signbit(value.real);
        // Asks for more digits than needed: to_chars would round halves differently from Round().
        const char* end =
            std::to_chars(buffer, std::end(buffer), std::fabs(value.real), std::chars_format::scientific, 40).ptr;
        const char* exponent = std::find(static_cast<const char*>(buffer), end, 'e');
        decimal.digits = buffer[0];
        decimal.digits.append(buffer + 2, static_cast<std::size_t>(std::max<std::ptrdiff_t>(exponent - buffer - 2, 0)));
        std::from_chars(exponent[1] == '+' ? exponent + 2 : exponent + 1, end, decimal.point);
        // The scientific form has one digit before the point, and Decimal has none: 2.5e0 becomes
        // "25" with point 1.
        ++decimal.point;
        // Keeps 7 or 15 significant digits, whatever the size of the number, because Round() adds
        // the point again. This removes the binary error: the double 2.675 starts with
        // 2.67499999999999982 and becomes 2.675 again.
        decimal.Round((value.kind == FormatArgument::Kind::Single ? 7 : 15) - decimal.point);
    }
    // Needed for integers, whose trailing zeros are still there, and for the integer 0, whose only
    // digit has to go.
    decimal.StripZeros();
    return decimal;
}

void Group(std::string& whole)
{
    // Works from the right, so that the positions still to come don't shift: 1234567 gets a comma
    // at 4 and then at 1. The loop ends before 0, so that 123 gets no comma in front.
    for (int at = static_cast<int>(whole.size()) - 3; at > 0; at -= 3) whole.insert(at, ",");
}

// Formats with a fixed number of decimals, for "F", "N" and "P".
std::string Fixed(Decimal decimal, int decimals, bool grouped)
{
    // Rounds before the sign is read, so that −0.004 with 2 decimals gives "0.00" and not "-0.00".
    decimal.Round(decimals);
    std::string whole = decimal.Whole(), fraction = decimal.Fraction();
    if (whole.empty()) whole = "0";
    if (grouped) Group(whole);
    fraction.resize(decimals, '0');
    return (decimal.negative ? "-" : "") + whole + (decimals > 0 ? "." : "") + fraction;
}

// Formats for "G". Very large and very small numbers get an exponent.
std::string General(const Decimal& decimal, int precision)
{
    if (decimal.digits.empty()) return "0";
    std::string text = decimal.negative ? "-" : "";
    const int exponent = decimal.point - 1;
    // With 7 digits, 1234567 is written in full, and 12345678 becomes 1.234568E+07. At the other
    // end, 0.0001 is written in full, and 0.00001 becomes 1E-05.
    if (exponent >= precision || exponent < -4) {
        text += decimal.digits[0];
        if (decimal.digits.size() > 1) text += "." + decimal.digits.substr(1);
        const std::string power = std::to_string(std::abs(exponent));
        return text + (exponent < 0 ? "E-" : "E+") + (power.size() < 2 ? "0" : "") + power;
    }
    const std::string whole = decimal.Whole(), fraction = decimal.Fraction();
    return text + (whole.empty() ? "0" : whole) + (fraction.empty() ? "" : "." + fraction);
}

// Returns one section of a pattern: 0 for positive numbers, 1 for negative ones, 2 for zero. If the section is missing,
// returns the first one.
std::string_view PatternSection(std::string_view pattern, int wanted)
{
    std::vector<std::string_view> sections(1, pattern.substr(0, 0));
    std::size_t start = 0;
    char quote = 0;
    for (std::size_t i = 0; i <= pattern.size(); ++i) {
        const char letter = i < pattern.size() ? pattern[i] : ';';
        if (i == pattern.size() || (letter == ';' && !quote)) {
            sections.back() = pattern.substr(start, i - start);
            start = i + 1;
            if (i < pattern.size()) sections.emplace_back();
        } else if (letter == '\\') {
            ++i;
        } else if (quote ? letter == quote : letter == '"' || letter == '\'') {
            quote = quote ? 0 : letter;
        }
    }
    // An empty section counts as missing: with "0;;-", negative numbers use "0".
    const bool present = wanted < static_cast<int>(sections.size()) && !sections[wanted].empty();
    return sections[present ? wanted : 0];
}

// Calls visit(letter, isQuoted) for each character of a pattern, except for the quotation marks and backslashes.
template <class Visitor>
void WalkPattern(std::string_view pattern, Visitor visit)
{
    char quote = 0;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const char letter = pattern[i];
        if (letter == '\\' && i + 1 < pattern.size())
            visit(pattern[++i], true);
        else if (quote && letter == quote)
            quote = 0;
        else if (!quote && (letter == '"' || letter == '\''))
            quote = letter;
        else
            visit(letter, quote != 0);
    }
}

struct PatternShape {
    int places = 0, leastWhole = 0;      // digits before the decimal point, and how many of them are always shown
    int decimals = 0, leastFraction = 0; // the same after the decimal point
    bool hasPoint = false, grouped = false, percent = false;

    explicit PatternShape(std::string_view pattern)
    {
        WalkPattern(pattern, [this](char letter, bool quoted) {
            if (quoted) return;
            if (letter == '.')
                hasPoint = true;
            else if (letter == '%')
                percent = true;
            else if (letter == ',' && places > 0 && !hasPoint)
                grouped = true;
            else if (letter != '0' && letter != '#')
                return;
            else if (hasPoint) {
                ++decimals;
                if (letter == '0') leastFraction = decimals;
            } else {
                ++places;
                // Counts from the first 0 up to the point: "#,##0" has 4 places and shows at least
                // 1 digit, and "#0##" shows at least 3.
                if (letter == '0' || leastWhole > 0) ++leastWhole;
            }
        });
    }
};

// Goes through the section twice. PatternShape counts the places first, because rounding and
// padding have to be done before the second pass writes the digits.
std::string Patterned(const Decimal& original, std::string_view pattern)
{
    std::string_view section = PatternSection(pattern, original.digits.empty() ? 2 : original.negative ? 1 : 0);
    PatternShape shape(section);
    Decimal decimal = original;
    // Multiplies by 100 by moving the point. Zero must keep point 0, because Whole() would turn
    // point 2 into "00".
    if (shape.percent && !decimal.digits.empty()) decimal.point += 2;
    decimal.Round(shape.decimals);
    // A number that rounds to zero uses the section for zero: 0.004 with "0.00;-0.00;none" gives
    // "none".
    if (decimal.digits.empty() && !original.digits.empty()) {
        section = PatternSection(pattern, 2);
        shape = PatternShape(section);
    }

    std::string whole = decimal.Whole(), fraction = decimal.Fraction();
    if (static_cast<int>(whole.size()) < shape.leastWhole) whole.insert(0, shape.leastWhole - whole.size(), '0');
    if (static_cast<int>(fraction.size()) < shape.leastFraction) fraction.resize(shape.leastFraction, '0');

    // A separate section for negative numbers contains its own sign.
    const bool ownSection = section.data() != PatternSection(pattern, 0).data();
    // With "0;(0)", −5 gives "(5)". With "0" alone, it falls back to the first section and gets
    // its minus here.
    std::string text = decimal.negative && !ownSection ? "-" : "";
    std::size_t written = 0; // how many digits of `whole` are already in `text`
    int placesLeft = shape.places;
    std::size_t decimalsWritten = 0;
    bool behindPoint = false;
    const auto writeWhole = [&](std::size_t until) {
        for (; written < until && written < whole.size(); ++written) {
            text += whole[written];
            const std::size_t left = whole.size() - written - 1;
            if (shape.grouped && left > 0 && left % 3 == 0) text += ',';
        }
    };
    WalkPattern(section, [&](char letter, bool quoted) {
        if (quoted) {
            text += letter;
        } else if (letter == '0' || letter == '#') {
            if (behindPoint) {
                if (decimalsWritten < fraction.size()) text += fraction[decimalsWritten++];
            } else {
                --placesLeft;
                // The first place also writes the digits for which the pattern has no place. 12345
                // with "#,##0" has 5 digits for 4 places: the first place leaves 3 digits and
                // writes "12,", and the others write one digit each. If the number has fewer
                // digits than places, the first places write nothing.
                if (whole.size() > static_cast<std::size_t>(placesLeft)) writeWhole(whole.size() - placesLeft);
            }
        } else if (letter == '.') {
            if (behindPoint) return;
            behindPoint = true;
            // Writes the digits that no place has taken: ".00" has no places before the point, and
            // 12.5 still gives "12.50".
            writeWhole(whole.size());
            if (!fraction.empty()) text += '.';
        } else if (letter != ',') {
            text += letter;
        }
    });
    return text;
}

// Splits a format such as "F2" into its letter and its number, which is -1 if missing. Returns false for patterns.
bool ReadStandardFormat(std::string_view format, char& letter, int& precision)
{
    precision = -1;
    // Clears the bit that distinguishes small from capital ASCII letters. The characters 0, # and
    // % don't become letters by this, so that "0" alone is a pattern.
    letter = format.empty() ? 'G' : static_cast<char>(format[0] & ~0x20);
    if (format.size() <= 1) return letter >= 'A' && letter <= 'Z';
    if (letter < 'A' || letter > 'Z' || format.size() > 3) return false;
    const auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), precision);
    // The number must fill the rest of the format: "F2" is a standard format, but "F2x" and "F-1"
    // are patterns.
    return error == std::errc() && end == format.data() + format.size() && precision >= 0;
}
}

std::string ToText(const FormatArgument& value, std::string_view format)
{
    using Kind = FormatArgument::Kind;
    if (value.kind == Kind::Text) return std::string(value.text);
    if (value.kind == Kind::Other) return value.formatOther(value.other, format);
    const bool isReal = value.kind == Kind::Single || value.kind == Kind::Double;
    if (!isReal && format.empty())
        return value.kind == Kind::Integer ? std::to_string(value.integer)
                                           : std::to_string(static_cast<std::uint64_t>(value.integer));
    if (isReal && std::isnan(value.real)) return "NaN";
    if (isReal && std::isinf(value.real)) return value.real < 0 ? "-Infinity" : "Infinity";

    Decimal decimal = ToDecimal(value);
    char letter;
    int precision;
    if (!ReadStandardFormat(format, letter, precision)) return Patterned(decimal, format);
    switch (letter) {
    case 'D': {
        decimal.Round(0);
        std::string whole = decimal.Whole();
        // At least 1, so that zero, which has no digits, gives "0". The sign isn't counted: −7
        // with D3 gives "-007".
        const int width = std::max(precision, 1);
        if (static_cast<int>(whole.size()) < width) whole.insert(0, width - whole.size(), '0');
        return (decimal.negative ? "-" : "") + whole;
    }
    case 'F': return Fixed(decimal, precision < 0 ? 2 : precision, false);
    case 'N': return Fixed(decimal, precision < 0 ? 2 : precision, true);
    case 'P':
        if (!decimal.digits.empty()) decimal.point += 2;
        return Fixed(decimal, precision < 0 ? 2 : precision, true) + "%";
    case 'G':
        // Round() adds the point again, so that `precision` digits remain in total. General() gets
        // the rounded number: 99.9 with G2 becomes 100 and is written as "1E+02".
        if (precision > 0)
            decimal.Round(precision - decimal.point);
        else
            precision = value.kind == Kind::Single ? 7 : value.kind == Kind::Double ? 15 : 20;
        // Without a number in the format, `precision` is 20 for integers. The largest unsigned
        // 64-bit integer has 20 digits, so that no integer gets an exponent then.
        return General(decimal, precision);
    default: Log::Error("There is no number format " + std::string(format)); return ToText(value, "G");
    }
}

std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments)
{
    std::string text;
    std::size_t i = 0;
    while (i < format.size()) {
        const char letter = format[i];
        if ((letter == '{' || letter == '}') && i + 1 < format.size() && format[i + 1] == letter) {
            text += letter;
            i += 2;
            continue;
        }
        // The first closing brace ends the placeholder, so that a number format can't contain one,
        // even in quotes.
        const std::size_t close = letter == '{' ? format.find('}', i) : std::string_view::npos;
        if (close == std::string_view::npos) {
            text += letter;
            ++i;
            continue;
        }
        const char* position = format.data() + i + 1;
        const char* const end = format.data() + close;
        std::size_t index = 0;
        int width = 0;
        auto read = std::from_chars(position, end, index);
        bool isValid = read.ec == std::errc() && index < arguments.size();
        if (isValid && read.ptr != end && *read.ptr == ',') {
            read = std::from_chars(read.ptr + 1, end, width);
            isValid = read.ec == std::errc() && std::abs(static_cast<long>(width)) < 1000;
        }
        isValid = isValid && (read.ptr == end || *read.ptr == ':');
        // Copies only the brace and goes on behind it, so that a later placeholder still works:
        // "{a{0}" keeps "{a" and fills {0}.
        if (!isValid) {
            text += letter;
            ++i;
            continue;
        }
        const FormatArgument& argument = arguments[index];
        // Declared outside the branch, because `value` may point into it until the text is
        // appended.
        std::string made;
        if (argument.kind != FormatArgument::Kind::Text)
            made = ToText(argument, read.ptr == end ? "" : std::string_view(read.ptr + 1, end));
        const std::string_view value = argument.kind == FormatArgument::Kind::Text ? argument.text : made;
        // Counts characters and not bytes, because a UTF-8 character can have several. Longer
        // values aren't cut: their padding is 0.
        const int padding = width == 0 ? 0 : std::max(0, std::abs(width) - static_cast<int>(CharacterCount(value)));
        if (width > 0) text.append(padding, ' ');
        text += value;
        if (width < 0) text.append(padding, ' ');
        i = close + 1;
    }
    return text;
}
