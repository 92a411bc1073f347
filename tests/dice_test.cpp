// Tests weighted dice, dice notation such as "3D6", and random numbers from a range.
#include "core/collections.h"
#include "core/dice.h"
#include "core/dice_roller.h"
#include "core/numeric.h"

#include <gtest/gtest.h>

#include <limits>
#include <numeric>

// Checks dice with exact results where chance plays no part, and with counts over many throws
// where it does. Random::Seed fixes the shared sequence of random numbers where a test must repeat
// it, while a RandomSource carries its own seed. The tolerances are wide enough that ordinary luck
// doesn't break them.
ENUM(TestLoot, None, Gold, Item, Gem)

namespace {
using Faces = OrderedMap<TestLoot, int>;
using Weights = OrderedMap<TestLoot, float>;
}

TEST(Dice, ThrowsEachKeyAsOftenAsItsWeightSays)
{
    EXPECT_EQ(Dice<TestLoot>().Throw(), TestLoot::None);
    // Whole numbers are percentages, so 25 becomes 0.25. Faces with a weight of zero or less are
    // dropped.
    EXPECT_EQ(Dice(Faces{{TestLoot::Gold, 0}, {TestLoot::Item, -5}, {TestLoot::Gem, 25}}).data(),
              (Weights{{TestLoot::Gem, 0.25f}}));
    EXPECT_EQ(Dice(std::vector{TestLoot::Gem, TestLoot::Gem, TestLoot::Gold}).ToString(),
              "Gem => 0.02\nGold => 0.01\n");

    Dice dice(Weights{{TestLoot::Gold, 0.5f}, {TestLoot::Item, 0.5f}});
    // Adds to the weights of keys that the dice already has: Item grows by 0.5 twice, from 0.5 to
    // 1.5. Gem isn't on the dice and is ignored.
    dice.Adjust(std::vector{Faces{{TestLoot::Item, 50}, {TestLoot::Gem, 50}}, Faces{{TestLoot::Item, 50}}});
    EXPECT_EQ(dice.data(), (Weights{{TestLoot::Gold, 0.5f}, {TestLoot::Item, 1.5f}}));
    Random::Seed(1);
    int gold = 0;
    // Gold has 0.5 of a total weight of 2, which is a quarter, so about 2500 throws. The standard
    // deviation is about 43, far below the tolerance of 200.
    for (int i = 0; i < 10'000; ++i) gold += dice.Throw() == TestLoot::Gold;
    EXPECT_NEAR(gold, 2500, 200);

    // A factor of 0 keeps the key in the data; only the copy leaves it out.
    dice.AdjustFactor(TestLoot::Gold, 0);
    EXPECT_EQ(dice.data().size(), 2u);
    EXPECT_EQ(dice.CopyDice().data().size(), 1u);
}

TEST(DiceRoller, ReadsDiceNotationAndLogsMistakes)
{
    // A die with one face makes the sum predictable. The small d is accepted and appears as a
    // capital in the log.
    EXPECT_EQ(DiceRoller::Throw("3d1"), 3);
    EXPECT_EQ(DiceRoller::log(), "3D1 = 1 + 1 + 1 = 3\n");
    const struct {
        const char *text, *log;
    } cases[] = {
        {"0D6", "Negative Throw Count: 0\nInvalid Dice Format: 0D6\n"},
        {"XD6", "Invalid Throw Count: X\nNegative Throw Count: 0\nInvalid Dice Format: XD6\n"},
        {"12", "Invalid Dice Format: 12\nInvalid Face Count: \nNegative Face Count: 0\nInvalid Dice Format: 12\n"},
        {"2D-1", "Negative Face Count: -1\nInvalid Dice Format: 2D-1\n"},
        {"2000000000D1",
         "Invalid Throw Count: 2000000000\nNegative Throw Count: 0\nInvalid Dice Format: 2000000000D1\n"},
        {"3D2000000000", "Invalid Throw Count: 3\nNegative Throw Count: 0\nInvalid Dice Format: 3D2000000000\n"},
    };
    for (const auto& one : cases) {
        EXPECT_EQ(DiceRoller::Throw(one.text), -1);
        EXPECT_EQ(DiceRoller::log(), one.log);
        EXPECT_TRUE(DiceRoller::result().empty());
    }
    int faces = 0;
    // Sets one bit for each face thrown. The expected value has bits 1 to 6, so each face must
    // occur, and a 0 or a 7 would show as an extra bit.
    for (int i = 0; i < 500; ++i) faces |= 1 << DiceRoller::Throw(1, 6);
    EXPECT_EQ(faces, 0b1111110);
}

TEST(DiceRoller, ReturnsNumbersInTheGivenRange)
{
    constexpr int largest = std::numeric_limits<int>::max();
    // Both ends are included, so a calculation with largest + 1 in an int would overflow here.
    EXPECT_EQ(DiceRoller::RandomInt(largest, largest), largest);
    // An upper end that is one below the lower one still gives the lower one; two below throws.
    EXPECT_EQ(DiceRoller::RandomInt(3, 2), 3);
    EXPECT_THROW(DiceRoller::RandomInt(3, 1), std::out_of_range);
    int passed = 0;
    // A chance of 1 means one percent: 20,000 tries give about 200.
    for (int i = 0; i < 20'000; ++i) passed += DiceRoller::SmallerThan(0.0f, 1.0f);
    EXPECT_NEAR(passed, 200, 80);

    RandomSource random(1);
    constexpr auto lowest = std::numeric_limits<std::int64_t>::min(),
                   highest = std::numeric_limits<std::int64_t>::max();
    // The distance between these two doesn't fit into a signed 64-bit number.
    EXPECT_THROW(RandomExtensions::NextLong(random, lowest, highest), std::invalid_argument);
    EXPECT_EQ(RandomExtensions::NextLong(random, 5, 5), 5);
    RandomSource highestFirst(14784396); // with this seed, the first number is almost 1
    // Close below 3, a float can round up to 3 itself, but the upper end must never be returned.
    EXPECT_LT(RandomExtensions::NextFloat(highestFirst, 2, 3), 3);
    for (int i = 0; i < 100; ++i) {
        // The ends may be given in reverse order; the result still lies between 1 and 10.
        const auto drawn = RandomExtensions::NextLong(random, 10, 1);
        EXPECT_TRUE(drawn >= 1 && drawn <= 10);
        EXPECT_GE(RandomExtensions::NextLong(random, 1, highest), 1);
        const double real = RandomExtensions::NextDouble(random, -1, 1);
        EXPECT_TRUE(real >= -1 && real < 1);
        const float part = RandomExtensions::NextFloat(random, 2, 3);
        EXPECT_TRUE(part >= 2 && part < 3);
        EXPECT_EQ(NumericExtension::Randomize(1e16, 1e16 + 2), 1e16) << "there is no double between these two";
    }
}

TEST(Dice, TheSameSeedRepeatsAllRandomNumbers)
{
    const auto play = [] {
        // Seeding inside the function gives both runs the same start. Shuffling, dice and both
        // kinds of range must draw from this one sequence, or the two results would differ.
        Random::Seed(7);
        std::vector<int> cards(20);
        std::iota(cards.begin(), cards.end(), 0);
        ListExtension::Shuffle(cards);
        cards.push_back(DiceRoller::Throw("20D100"));
        cards.push_back(DiceRoller::RandomInt(0, 1'000'000));
        cards.push_back(NumericExtension::Randomize(0, 1'000'000));
        return cards;
    };
    EXPECT_EQ(play(), play());
}
