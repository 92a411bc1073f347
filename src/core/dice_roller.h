// Random numbers for the game's rules: percentages, ranges, and dice in the notation "2D6".
#pragma once

#include "engine/random.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Draws from any source.
struct RandomExtensions {
    static float NextFloat(RandomSource& random);                           // any float at all, also NaN
    static float NextFloat(RandomSource& random, float min, float max);     // without max
    static double NextDouble(RandomSource& random, double min, double max); // without max
    static std::int64_t NextLong(RandomSource& random);
    // Both bounds included, in either order, and all numbers equally likely. A range of more than
    // 2^63 - 1 numbers is an error.
    static std::int64_t NextLong(RandomSource& random, std::int64_t min, std::int64_t max);
};

// A throw as read from its text, and what fell.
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
    static constexpr int MOST_DICE = 100'000; // of one throw

    // 0.00, 0.01 … 0.99.
    static float percent();
    // `min` and a whole number of hundredths of the span; never `max`.
    static float RandomFloat(float min, float max);
    // Both included. A `max` more than one below `min` is an error.
    static int RandomInt(int min, int max);

    // Whether a throw of a die with hundredth steps falls no higher, or no lower. A condition of 0 still passes one
    // time in a hundred.
    static bool SmallerThan(float condition, float face) { return condition >= RandomFloat(0, face); }
    static bool BiggerThan(float condition, float face) { return condition <= RandomFloat(0, face); }
    // With whole numbers it is the throw that is smaller than the condition, or bigger; its lowest face is 1.
    static bool SmallerThan(int condition, int face) { return RandomFloat(0, face) + 1 < condition; }
    static bool Equals(int condition, int face) { return RandomFloat(0, face) + 1 == condition; }
    static bool BiggerThan(int condition, int face) { return RandomFloat(0, face) + 1 > condition; }

    // The sum of the dice, or -1 for a text that is no throw; log() tells why.
    static int Throw(int throwCount, int faceCount);
    static int Throw(std::string_view rawDice);

    // What the last throw left behind.
    static const std::string& log() { return last.log; }         // its result, or a line for each fault of the text
    static const std::string& keyword() { return last.keyword; } // the text in capitals
    static const std::vector<std::string>& data() { return last.data; } // its parts around the "D"
    static int throwCount() { return last.throwCount; }
    static int faceCount() { return last.faceCount; }
    static const std::vector<int>& result() { return last.result; } // each die
    static int sum() { return last.sum; }

private:
    static inline DiceThrow last;
};
