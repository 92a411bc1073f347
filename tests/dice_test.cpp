// Random choices, collections and queries.
#include "core/collections.h"
#include "core/dice.h"
#include "core/dice_roller.h"
#include "core/numeric.h"
#include "core/query_data.h"

#include <gtest/gtest.h>

#include <limits>

ENUM(TestLoot, None, Gold, Item, Gem)

namespace {
using Faces = OrderedMap<TestLoot, int>;
using Weights = OrderedMap<TestLoot, float>;
}

TEST(Dice, WeighsItsKeys)
{
    EXPECT_EQ(Dice<TestLoot>().Throw(), TestLoot::None);
    EXPECT_EQ(Dice(Faces{{TestLoot::Gold, 0}, {TestLoot::Item, -5}, {TestLoot::Gem, 25}}).data(),
              (Weights{{TestLoot::Gem, 0.25f}}));
    EXPECT_EQ(Dice(std::vector{TestLoot::Gem, TestLoot::Gem, TestLoot::Gold}).ToString(),
              "Gem => 0.02\nGold => 0.01\n");

    Dice dice(Weights{{TestLoot::Gold, 0.5f}, {TestLoot::Item, 0.5f}});
    dice.Adjust(std::vector{Faces{{TestLoot::Item, 50}, {TestLoot::Gem, 50}}, Faces{{TestLoot::Item, 50}}});
    EXPECT_EQ(dice.data(), (Weights{{TestLoot::Gold, 0.5f}, {TestLoot::Item, 1.5f}}));
    Random::Seed(1);
    int gold = 0;
    for (int i = 0; i < 10'000; ++i) gold += dice.Throw() == TestLoot::Gold;
    EXPECT_NEAR(gold, 2500, 200);

    dice.AdjustFactor(TestLoot::Gold, 0);
    EXPECT_EQ(dice.data().size(), 2u);
    EXPECT_EQ(dice.CopyDice().data().size(), 1u);
}

TEST(DiceRoller, ReadsNotation)
{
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
    for (int i = 0; i < 500; ++i) faces |= 1 << DiceRoller::Throw(1, 6);
    EXPECT_EQ(faces, 0b1111110);
}

TEST(DiceRoller, DrawsInRange)
{
    constexpr int largest = std::numeric_limits<int>::max();
    EXPECT_EQ(DiceRoller::RandomInt(largest, largest), largest);
    EXPECT_EQ(DiceRoller::RandomInt(3, 2), 3);
    EXPECT_THROW(DiceRoller::RandomInt(3, 1), std::out_of_range);
    int passed = 0;
    for (int i = 0; i < 20'000; ++i) passed += DiceRoller::SmallerThan(0.0f, 1.0f);
    EXPECT_NEAR(passed, 200, 80);

    RandomSource random(1);
    constexpr auto lowest = std::numeric_limits<std::int64_t>::min(),
                   highest = std::numeric_limits<std::int64_t>::max();
    EXPECT_THROW(RandomExtensions::NextLong(random, lowest, highest), std::invalid_argument);
    EXPECT_EQ(RandomExtensions::NextLong(random, 5, 5), 5);
    for (int i = 0; i < 100; ++i) {
        const auto drawn = RandomExtensions::NextLong(random, 10, 1);
        EXPECT_TRUE(drawn >= 1 && drawn <= 10);
        EXPECT_GE(RandomExtensions::NextLong(random, 1, highest), 1);
        const double real = RandomExtensions::NextDouble(random, -1, 1);
        EXPECT_TRUE(real >= -1 && real < 1);
    }
}

TEST(Collections, Lists)
{
    using List = ListExtension;
    std::vector<std::string> abc{"a", "b", "c"};
    for (const auto& [index, expected] : {std::pair(-1, "c"), {-3, "a"}, {-4, "c"}, {3, "a"}, {4, "b"}})
        EXPECT_EQ(List::GetRoulette(abc, index), expected) << index;
    EXPECT_EQ(List::GetSafe(abc, -9) + List::GetSafe(abc, 3) + List::GetSafe(abc, 1), "cab");
    EXPECT_EQ(List::NextOf(abc, "c") + List::PreviousOf(abc, "a") + List::NextOf(abc, "x") + List::PreviousOf(abc, "x"),
              "acab");
    EXPECT_THROW(List::GetFirstItem(std::vector<int>()), std::out_of_range);
    EXPECT_EQ(List::GetRandomElement(std::vector<int>()), 0);
    EXPECT_EQ(List::AddItems(abc, abc).size(), 3u);
    EXPECT_EQ(List::ToList(List::ToQueue(abc)), abc);
    EXPECT_EQ(List::Join(abc, "&"), "a&b&c");

    std::vector<int> numbers{1, 2, 3, 4, 5, 6, 7, 8, 9};
    auto shuffled = numbers;
    List::random().Seed(3);
    EXPECT_NE(List::Shuffle(shuffled), numbers);
    std::sort(shuffled.begin(), shuffled.end());
    EXPECT_EQ(shuffled, numbers);
    EXPECT_TRUE(List::RemoveItem(numbers, numbers).empty());
}

TEST(Collections, ArraysAndMaps)
{
    using Array = ArrayExtension;
    EXPECT_EQ(Array::MergeUnique<int>({1, 2, 2}, {2, 3}), (std::vector{1, 2, 3}));
    EXPECT_EQ(Array::Resize<int>({1, 2, 3}, 2, false).size(), 3u);
    EXPECT_EQ(Array::Resize<int>({1, 2, 3}, 2, true), (std::vector{1, 2}));
    std::vector<int> slots{1, 2};
    EXPECT_EQ(Array::AddOn(slots, 9, 4), (std::vector{1, 2, 0, 0, 9}));
    EXPECT_EQ(Array::Add<int>({}, 5), std::vector{5});
    EXPECT_EQ(Array::Plus(std::numeric_limits<int>::max(), {1}), std::numeric_limits<int>::min());

    OrderedMap<std::string, int> counts{{"x", 1}};
    DictionaryUtility::Merge(counts, {{{"x", 2}, {"y", 3}}, {{"y", 4}}});
    EXPECT_EQ(counts, (OrderedMap<std::string, int>{{"x", 3}, {"y", 7}}));
    EXPECT_EQ(DictionaryUtility::ToRouletteList(OrderedMap<char, int>{{'A', 2}, {'B', 0}, {'C', 1}}),
              (std::vector{'A', 'A', 'C'}));
    EXPECT_THROW(DictionaryUtility::AddRange(counts, OrderedMap<std::string, int>{{"z", 1}, {"x", 1}}),
                 std::invalid_argument);
    EXPECT_EQ(counts.size(), 3u);
}

TEST(Numeric, Helpers)
{
    using Number = NumericExtension;
    EXPECT_EQ(Number::Clamp(2, 3, 1), 3);
    EXPECT_EQ(Number::Clamp(NAN, 1.0f, 2.0f), 1);
    EXPECT_EQ(Number::ToSign(-0.0f), 0);
    EXPECT_EQ(Number::Randomize(5, 6), 5);
    EXPECT_EQ(Number::Spread(60, 4), (std::vector<float>{10, -10, 30, -30}));
    EXPECT_EQ(Number::Spread(60, 5), (std::vector<float>{0, -15, 15, -30, 30}));
    EXPECT_EQ(Number::Spread(60, 2), (std::vector<float>{30, -30}));
    EXPECT_EQ(Number::Spread(90, 0), std::vector{90.0f});
    EXPECT_EQ(Number::Average({1, 2}), 1.5f);
    EXPECT_THROW(Number::Average({}), std::invalid_argument);
    EXPECT_EQ(Number::Pow(3, 4), 81);
    EXPECT_EQ(Number::Pow(2.0f, -1), 0.5f);
    EXPECT_EQ(Vector3Extension::ToVector3("(1, 2.5, -3)"), (Vector3{1, 2.5f, -3}));
    EXPECT_EQ(Vector3Extension::ToVector3("1,2.5,-3,4"), (Vector3{1, 2.5f, -3}));
    EXPECT_ANY_THROW(Vector3Extension::ToVector3("1,2"));
}

TEST(QueryData, EveryTextReads)
{
    using Query = QueryDataExtension;
    const struct {
        const char* text;
        QueryData expected;
    } cases[] = {
        {" Move?Name=Lobby&Index=3\n", {"Move", {{"Name", "Lobby"}, {"Index", "3"}}}},
        {"level=5&count=2", {"None", {{"level", "5"}, {"count", "2"}}}},
        {"Gold", {"Gold", {{"Gold", "Gold"}}}},
        {"Open?", {"Open", {{"", ""}}}},
        {"", {"", {{"", ""}}}},
        {"A?a = 1&&b=2=3?c", {"A", {{"a ", " 1"}, {"", ""}, {"b", "2"}}}},
    };
    for (const auto& one : cases) EXPECT_EQ(Query::ToQueryData(one.text, "None"), one.expected) << one.text;

    EXPECT_EQ(Query::ToQueryDataList({"", "//a", "b"}, "^//").size(), 1u);
    EXPECT_EQ(Query::ToQueryString({"Open", {}}), "Open");
    EXPECT_EQ(Query::ToQueryString({"Open", {{"x", "1"}, {"y", "2"}}}), "Open?x=1&y=2");
    const OrderedMap<std::string, std::string> map{{"app", "Close"}, {"name", "UIShop"}};
    EXPECT_EQ(Query::ToQueryData(map), (QueryData{"Close", {{"name", "UIShop"}}}));
    EXPECT_EQ(Query::ToDictionary(Query::ToQueryData(map)), map);
    EXPECT_THROW(Query::ToDictionary({"", {{"a", "1"}, {"a", "2"}}}), std::invalid_argument);
}
