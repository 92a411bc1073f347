/*
 * Turns dates and durations into text and back. For writing, FillPattern() splits a pattern into
 * runs of equal letters and asks the callback of a FormatValue() overload for each value. For
 * reading, the Take functions cut what they recognise off the front of a view, so callers accept a
 * text only if nothing is left over. A failed read may already have shortened the view or changed
 * its results, so callers give up or start again from a copy. ToStamp() and ParseStamp() combine a
 * local date with its distance from UTC.
 */
#include "core/dates.h"

#include "core/arithmetic.h"
#include "engine/utf8.h"

#include <chrono>
#include <cmath>
#include <cstdlib>

namespace {
constexpr std::string_view months[] = {"January", "February", "March",     "April",   "May",      "June",
                                       "July",    "August",   "September", "October", "November", "December"};
// Starts with Sunday because the day pattern uses c_encoding() as the index, which is 0 for
// Sunday.
constexpr std::string_view weekDays[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

std::string Padded(std::int64_t number, std::size_t length)
{
    std::string digits = std::to_string(number);
    if (digits.size() < length) digits.insert(0, length - digits.size(), '0');
    return digits;
}

// Returns the first `count` digits of the fraction of a second.
std::string Fraction(std::int64_t ticks, std::size_t count)
{
    // Padding to seven digits first keeps the leading zeros: 500'000 ticks become "0500000", and
    // two digits of that are "05". Negative ticks would bring a minus sign into the digits.
    return Padded(ticks % WallClock::ticksPerSecond, 7).substr(0, count);
}

// Fills in a pattern. For each run of equal letters, such as "MM", it calls `write`, which appends the value or returns
// false if the letter means nothing.
template <class Write>
std::string FillPattern(std::string_view pattern, Write write)
{
    std::string text;
    for (std::size_t i = 0; i < pattern.size();) {
        const char letter = pattern[i];
        if (letter == '%') {
            ++i;
        } else if (letter == '\\') {
            text += pattern.substr(i + 1, 1);
            i += 2;
        } else if (letter == '\'' || letter == '"') {
            // Without a closing quote, the rest of the pattern is copied and the loop ends.
            const auto close = std::min(pattern.find(letter, i + 1), pattern.size());
            text += pattern.substr(i + 1, close - i - 1);
            i = close + 1;
        } else {
            const std::size_t length = std::min(pattern.find_first_not_of(letter, i), pattern.size()) - i;
            // Separators such as ':' come here too: `write` refuses them, so they are copied as
            // they are.
            if (!write(letter, length, text)) text.append(length, letter);
            i += length;
        }
    }
    return text;
}

// Reads digits at the start of `text` and removes them. Returns false if there are none, or the number exceeds `most`.
bool TakeNumber(std::string_view& text, std::int64_t most, std::int64_t& number)
{
    const std::size_t length = std::min(text.find_first_not_of("0123456789"), text.size());
    // Eight digits are enough for the largest limit in use, 10'675'199 days, and can't overflow
    // std::atoll.
    if (length == 0 || length > 8) return false;
    number = std::atoll(std::string(text.substr(0, length)).c_str());
    text.remove_prefix(length);
    return number <= most;
}

bool Take(std::string_view& text, char letter)
{
    if (text.empty() || text.front() != letter) return false;
    text.remove_prefix(1);
    return true;
}

// Reads "hours:minutes", then seconds and their fraction if there are any, and adds them to `ticks`.
bool TakeTime(std::string_view& text, std::int64_t& ticks)
{
    std::int64_t hours = 0, minutes = 0, seconds = 0;
    if (!TakeNumber(text, 23, hours) || !Take(text, ':') || !TakeNumber(text, 59, minutes)) return false;
    if (Take(text, ':') && !TakeNumber(text, 59, seconds)) return false;
    ticks += ((hours * 60 + minutes) * 60 + seconds) * WallClock::ticksPerSecond;
    if (!Take(text, '.')) return true;
    const std::size_t length = text.size();
    std::int64_t fraction = 0;
    if (length > 7 || !TakeNumber(text, 9'999'999, fraction)) return false;
    // Scales the digits to ticks: ".5" reads 5 and multiplies it by ten six times, which gives
    // 5'000'000 ticks, half a second. The number of digits read tells it apart from ".05".
    for (std::size_t digits = length - text.size(); digits < 7; ++digits) fraction *= 10;
    ticks += fraction;
    return true;
}
}

TimeSpan TimeSpan::FromMilliseconds(double milliseconds)
{
    // A millisecond has 10'000 ticks. Rounding avoids losing a tick when the product falls just
    // below a whole number.
    return {ToLong(std::round(milliseconds * 10'000))};
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text)
{
    text = TrimWhiteSpace(text);
    const bool isNegative = Take(text, '-');
    std::int64_t days = 0, ticks = 0;
    std::string_view rest = text;
    // Tried on a copy, because a leading number only means days if the text ends there or a dot
    // follows. In "12:30", the colon shows that 12 is the hour, so reading starts again from
    // `text` with `days` back at 0.
    const bool hasDays = TakeNumber(rest, 10'675'199, days) && (rest.empty() || Take(rest, '.'));
    if (!hasDays) {
        days = 0;
        rest = text;
    }
    // "2" needs no time, but "2." does: TakeTime() then fails on the empty rest.
    if (!(hasDays && rest.empty() && text.back() != '.') && !TakeTime(rest, ticks)) return std::nullopt;
    if (!rest.empty()) return std::nullopt;
    // 10'675'199 days just fit into 64 bits of ticks, but a time added to them may not.
    ticks = Plus(ticks, Times<std::int64_t>(days, 86400 * WallClock::ticksPerSecond));
    if (ticks < 0) return std::nullopt; // overflow
    return TimeSpan{isNegative ? -ticks : ticks};
}

std::string FormatValue(const TimeSpan& duration, std::string_view pattern)
{
    // The parts are taken from the absolute value, or each would carry its own minus sign. A
    // custom pattern therefore loses the sign, which only the default format writes.
    const TimeSpan length{duration.ticks < 0 ? Minus<std::int64_t>(0, duration.ticks) : duration.ticks};
    if (pattern.empty() || pattern == "c") {
        std::string text = duration.ticks < 0 ? "-" : "";
        if (length.Days() != 0) text += std::to_string(length.Days()) + ".";
        text += FormatValue(length, "hh\\:mm\\:ss");
        if (length.ticks % WallClock::ticksPerSecond != 0) text += "." + Fraction(length.ticks, 7);
        return text;
    }
    return FillPattern(pattern, [&](char letter, std::size_t count, std::string& text) {
        switch (letter) {
        case 'd': text += Padded(length.Days(), count); break;
        case 'h': text += Padded(length.Hours(), count); break;
        case 'm': text += Padded(length.Minutes(), count); break;
        case 's': text += Padded(length.Seconds(), count); break;
        case 'f': text += Fraction(length.ticks, count); break;
        default: return false;
        }
        return true;
    });
}

std::string FormatValue(const DateTime& date, std::string_view pattern)
{
    if (pattern.empty() || pattern == "F") pattern = "yyyy-MM-dd HH:mm:ss";
    return FillPattern(pattern, [&](char letter, std::size_t count, std::string& text) {
        // Returns a full name for four letters ("MMMM"), or its first three characters for three ("MMM").
        const auto name = [&](std::string_view full) { return full.substr(0, count == 3 ? 3 : full.size()); };
        switch (letter) {
        case 'y': text += count <= 2 ? Padded(date.year % 100, count) : Padded(date.year, count); break;
        case 'M': text += count <= 2 ? Padded(date.month, count) : name(months[date.month - 1]); break;
        case 'd':
            if (count <= 2) {
                text += Padded(date.day, count);
            } else {
                using namespace std::chrono;
                const weekday day{sys_days{year{date.year} / date.month / date.day}};
                text += name(weekDays[day.c_encoding()]);
            }
            break;
        case 'H': text += Padded(date.hour, count); break;
        case 'h': text += Padded(date.hour % 12 == 0 ? 12 : date.hour % 12, count); break;
        case 'm': text += Padded(date.minute, count); break;
        case 's': text += Padded(date.second, count); break;
        case 'f': text += Fraction(date.millisecond * WallClock::ticksPerSecond / 1000, count); break;
        case 't': text += std::string_view(date.hour < 12 ? "AM" : "PM").substr(0, count); break;
        default: return false;
        }
        return true;
    });
}

std::optional<DateTime> ParseDate(std::string_view text)
{
    text = TrimWhiteSpace(text);
    std::int64_t year = 0, month = 0, day = 0, ticks = 0;
    if (!TakeNumber(text, 9999, year) || !Take(text, '-') || !TakeNumber(text, 12, month) || !Take(text, '-') ||
        !TakeNumber(text, 31, day))
        return std::nullopt;
    if (!text.empty() && (!Take(text, ' ') || !TakeTime(text, ticks) || !text.empty())) return std::nullopt;
    const std::chrono::year_month_day date{std::chrono::year{static_cast<int>(year)} / static_cast<int>(month) /
                                           static_cast<int>(day)};
    // ok() refuses days that the month lacks, such as 30 February, but accepts the year 0.
    if (year < 1 || !date.ok()) return std::nullopt;
    const DateTime midnight{static_cast<int>(year), static_cast<int>(month), static_cast<int>(day), 0, 0, 0, 0, 0};
    return WallClock::FromTicks(WallClock::ToTicks(midnight) + ticks);
}

std::string ToStamp(std::int64_t utcTicks)
{
    const std::int64_t local = WallClock::ToLocal(utcTicks);
    // The sign is written here because the pattern for the distance doesn't show it.
    return FormatValue(WallClock::FromTicks(local), "yyyy-MM-dd HH:mm:ss.fff ") + (local < utcTicks ? '-' : '+') +
           FormatValue(TimeSpan{local - utcTicks}, "hh\\:mm");
}

std::optional<std::int64_t> ParseStamp(std::string_view text)
{
    // The search starts behind the ten characters of the date, whose hyphens would otherwise pass
    // for the sign of the distance.
    const std::size_t zone = std::min(text.find_first_of("+-", std::string_view("yyyy-MM-dd").size()), text.size());
    const auto date = ParseDate(text.substr(0, zone));
    if (!date) return std::nullopt;
    const std::int64_t local = WallClock::ToTicks(*date);
    if (zone == text.size()) return WallClock::ToUtc(local);
    // Parse() reads a minus sign but no plus sign, so only the plus is skipped. The distance is
    // then subtracted: 23:51 at +01:00 is 22:51 UTC.
    const auto ahead = TimeSpan::Parse(text.substr(text[zone] == '+' ? zone + 1 : zone));
    return ahead ? std::optional(local - ahead->ticks) : std::nullopt;
}
