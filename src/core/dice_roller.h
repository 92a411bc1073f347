// Random numbers for the game's rules: percentages, ranges, and dice in the notation "2D6".
#pragma once

#include "engine/random.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Functions that use a given random source.
struct RandomExtensions {
    static float NextFloat(RandomSource& random);                           // any float, even NaN
    static float NextFloat(RandomSource& random, float min, float max);     // below `max`
    static double NextDouble(RandomSource& random, double min, double max); // below `max`
    static std::int64_t NextLong(RandomSource& random);
    // Returns a number between the bounds, both included and in either order. Throws if the range contains more than
    // 2^63 - 1 numbers.
    static std::int64_t NextLong(RandomSource& random, std::int64_t min, std::int64_t max);
};

// The notation of a throw, such as "2D6", and its result.
struct DiceThrow {
    std::string log, keyword;
    std::vector<std::string> data;
    int throwCount = 0, faceCount = 0;
    std::vector<int> result;
    int sum = 0;
};

class DiceRoller {
public:
    static constexpr char D_CHAR = 'D';
    static constexpr std::string_view D_STRING = "D";
    static constexpr std::string_view LOG_EXCEPTION_FORMAT_INVALID_DICE_FORMAT = "Invalid Dice Format: {0}";
    static constexpr std::string_view LOG_EXCEPTION_FORMAT_INVALID_THROW_COUNT = "Invalid Throw Count: {0}";
    static constexpr std::string_view LOG_EXCEPTION_FORMAT_INVALID_FACE_COUNT = "Invalid Face Count: {0}";
    static constexpr std::string_view LOG_EXCEPTION_FORMAT_NEGATIVE_THROW_COUNT = "Negative Throw Count: {0}";
    static constexpr std::string_view LOG_EXCEPTION_FORMAT_NEGATIVE_FACE_COUNT = "Negative Face Count: {0}";
    static constexpr std::string_view LOG_FORMAT_RESULT = "{0} = {1} = {2}";
    static constexpr int MOST_DICE = 100'000; // the limit for one throw

    // Returns one of the 100 numbers 0.00, 0.01 … 0.99.
    static float percent();
    // Returns min + percent() × (max - min), which is never `max`.
    static float RandomFloat(float min, float max);
    // Returns a number from `min` to `max`, both included. If `max` is `min` - 1, returns `min`. Throws if it is
    // smaller.
    static int RandomInt(int min, int max);

    // Draw a number with RandomFloat(0, face). SmallerThan() returns whether it is at most `condition`, and
    // BiggerThan() whether it is at least `condition`. The number is 0 in 1 % of the calls, and then even
    // SmallerThan(0, face) is true.
    static bool SmallerThan(float condition, float face) { return condition >= RandomFloat(0, face); }
    static bool BiggerThan(float condition, float face) { return condition <= RandomFloat(0, face); }
    // With integers, the random number begins at 1, and an equal one is neither smaller nor bigger.
    static bool SmallerThan(int condition, int face) { return RandomFloat(0, face) + 1 < condition; }
    static bool Equals(int condition, int face) { return RandomFloat(0, face) + 1 == condition; }
    static bool BiggerThan(int condition, int face) { return RandomFloat(0, face) + 1 > condition; }

    // Throws dice and returns their sum: Throw(2, 6) and Throw("2D6") throw two dice with six faces. For an invalid
    // text, returns -1, and log() says why.
    static int Throw(int throwCount, int faceCount);
    static int Throw(std::string_view rawDice);

    // --- the last throw
    static const std::string& log() { return last.log; }         // its result, or a line for each error in the text
    static const std::string& keyword() { return last.keyword; } // the text in upper case
    static const std::vector<std::string>& data() { return last.data; } // the parts before and after the "D"
    static int throwCount() { return last.throwCount; }
    static int faceCount() { return last.faceCount; }
    static const std::vector<int>& result() { return last.result; } // the number on each die
    static int sum() { return last.sum; }

private:
    static inline DiceThrow last;
};
