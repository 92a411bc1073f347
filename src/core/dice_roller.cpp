/*
 * Draws random numbers from ranges and throws dice. RandomExtensions builds floats, doubles and
 * 64-bit integers from the raw numbers of a given source, while DiceRoller uses the shared
 * Random::Source(). A throw is read, checked and then drawn. Errors don't stop it at once but add
 * lines to its log, so one bad text can leave several. Each finished throw, valid or not, replaces
 * `last`, which the accessors read.
 */
#include "core/dice_roller.h"

#include "core/arithmetic.h"
#include "core/strings.h"
#include "engine/utf8.h"

#include <bit>
#include <charconv>
#include <stdexcept>

float RandomExtensions::NextFloat(RandomSource& random)
{
    return std::bit_cast<float>(random.Next());
}

// `fraction` is at least 0 and below 1.
template <class Real>
static Real Between(Real min, Real max, Real fraction)
{
    const Real drawn = (max - min) * fraction + min;
    return drawn == max ? min : drawn; // a fraction close to 1 can round up to max
}

float RandomExtensions::NextFloat(RandomSource& random, float min, float max)
{
    // A float holds 24 significant bits. Using just the upper 24 bits keeps the fraction exact and
    // below 1, where all 32 could round up to 1.
    return Between(min, max, static_cast<float>(random.Next() >> 8) / 16777216.0f);
}

double RandomExtensions::NextDouble(RandomSource& random, double min, double max)
{
    const double high = random.Next() >> 5, low = random.Next() >> 6;
    // Joins 27 high and 26 low bits into the 53 that a double can hold, then divides by 2^53.
    return Between(min, max, (high * 67108864.0 + low) / 9007199254740992.0);
}

std::int64_t RandomExtensions::NextLong(RandomSource& random)
{
    // Drawn in its own statement to fix the order: within one expression, the compiler could call
    // either Next() first, and a seed would not give the same number everywhere.
    const std::uint64_t low = random.Next();
    return static_cast<std::int64_t>(std::uint64_t{random.Next()} << 32 | low);
}

std::int64_t RandomExtensions::NextLong(RandomSource& random, std::int64_t min, std::int64_t max)
{
    if (max < min) std::swap(min, max);
    // A range of more than 2^63 - 1 numbers doesn't fit and leaves 0 or a negative count.
    const std::int64_t count = Plus(Minus(max, min), std::int64_t{1});
    if (count <= 0)
        throw std::invalid_argument("Size of range between min and max must be less than or equal to Int64.MaxValue");
    // Draws again if the number is above the last multiple of `count`. Otherwise, low results would be more likely.
    constexpr std::int64_t largest = std::numeric_limits<std::int64_t>::max();
    std::int64_t drawn;
    do drawn = NextLong(random);
    while (drawn > largest - largest % count);
    // The remainder of a negative number is negative or 0. For 1 to 6, a drawn -7 gives -1, which
    // becomes 5 and returns 6.
    const std::int64_t offset = drawn % count;
    return min + (offset < 0 ? offset + count : offset);
}

float DiceRoller::percent()
{
    return static_cast<float>(Random::Source().Range(0, 100)) * 0.01f;
}

float DiceRoller::RandomFloat(float min, float max)
{
    return (max - min) * percent() + min;
}

int DiceRoller::RandomInt(int min, int max)
{
    const std::int64_t count = std::int64_t{max} - min + 1;
    // Must be checked here, because NextLong() would silently swap the bounds.
    if (count < 0) throw std::out_of_range("The smallest value lies above the largest");
    return count == 0 ? min : static_cast<int>(RandomExtensions::NextLong(Random::Source(), min, max));
}

int DiceRoller::Throw(int throwCount, int faceCount)
{
    return Throw(FormatText("{0}{1}{2}", throwCount, D_STRING, faceCount));
}

int DiceRoller::Throw(std::string_view rawDice)
{
    // Filled in locally and moved to `last` at the end, so `rawDice` may even be a view of the
    // last keyword.
    DiceThrow thrown;
    const auto note = [&thrown](std::string_view format, const FormatArgument& value) {
        StringBuildingExtension::AppendLineFormat(thrown.log, format, {&value, 1});
    };
    const auto readCount = [&](std::size_t part, std::string_view problem) {
        const std::string_view text = part < thrown.data.size() ? std::string_view(thrown.data[part]) : "";
        std::string_view digits = TrimWhiteSpace(text);
        // std::from_chars refuses a plus sign, so it is removed first, but "+-3" must stay
        // invalid.
        if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
        int count = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), count);
        if (error == std::errc() && end == digits.data() + digits.size()) return count;
        note(problem, text);
        return 0;
    };

    thrown.keyword = ToUpper(rawDice);
    if (thrown.keyword.find(D_CHAR) == std::string::npos)
        note(LOG_EXCEPTION_FORMAT_INVALID_DICE_FORMAT, thrown.keyword);
    for (const auto part : StringManipulationExtension::Split(thrown.keyword, D_CHAR)) thrown.data.emplace_back(part);
    thrown.throwCount = readCount(0, LOG_EXCEPTION_FORMAT_INVALID_THROW_COUNT);
    thrown.faceCount = readCount(1, LOG_EXCEPTION_FORMAT_INVALID_FACE_COUNT);

    // Refuses absurd numbers of dice, and throws whose sum might not fit into an int.
    if (thrown.throwCount > 0 && thrown.faceCount > 0 &&
        (thrown.throwCount > MOST_DICE || std::numeric_limits<int>::max() / thrown.throwCount < thrown.faceCount)) {
        // With 100'000 dice, 21'474 faces still pass and 21'475 don't. The count is logged before
        // it becomes 0, which makes the checks below refuse the throw.
        note(LOG_EXCEPTION_FORMAT_INVALID_THROW_COUNT, thrown.throwCount);
        thrown.throwCount = 0;
    }
    if (thrown.throwCount < 1) note(LOG_EXCEPTION_FORMAT_NEGATIVE_THROW_COUNT, thrown.throwCount);
    if (thrown.faceCount < 1) note(LOG_EXCEPTION_FORMAT_NEGATIVE_FACE_COUNT, thrown.faceCount);
    if (thrown.throwCount < 1 || thrown.faceCount < 1) {
        // No valid throw can have this sum, since each die shows at least 1.
        thrown.sum = -1;
        note(LOG_EXCEPTION_FORMAT_INVALID_DICE_FORMAT, thrown.keyword);
    } else {
        for (int i = 0; i < thrown.throwCount; ++i) thrown.result.push_back(RandomInt(1, thrown.faceCount));
        for (const int face : thrown.result) thrown.sum += face;
        const std::string faces = StringArrayExchangeExtension::Join(thrown.result, " + ");
        const FormatArgument line[] = {thrown.keyword, faces, thrown.sum};
        StringBuildingExtension::AppendLineFormat(thrown.log, LOG_FORMAT_RESULT, line);
    }
    last = std::move(thrown);
    return last.sum;
}
