// Tests the helper functions for lists, arrays and maps.
#include "core/collections.h"

#include <gtest/gtest.h>

#include <limits>

TEST(Collections, Lists)
{
    using List = ListExtension;
    std::vector<std::string> abc{"a", "b", "c"};
    // An index wraps round in both directions, so with three items -4 stands for 2 and 4 for 1.
    for (const auto& [index, expected] : {std::pair(-1, "c"), {-3, "a"}, {-4, "c"}, {3, "a"}, {4, "b"}})
        EXPECT_EQ(List::GetRoulette(abc, index), expected) << index;
    // Here -9 yields the last item, c, where wrapping as in GetRoulette would yield a; 3 yields
    // the first item.
    EXPECT_EQ(List::GetSafe(abc, -9) + List::GetSafe(abc, 3) + List::GetSafe(abc, 1), "cab");
    // An item that isn't in the list behaves as if its index were -1: the next is 0, a, and the
    // previous is -2, which wraps to b.
    EXPECT_EQ(List::NextOf(abc, "c") + List::PreviousOf(abc, "a") + List::NextOf(abc, "x") + List::PreviousOf(abc, "x"),
              "acab");
    EXPECT_THROW(List::GetFirstItem(std::vector<int>()), std::out_of_range);
    EXPECT_EQ(List::GetRandomElement(std::vector<int>()), 0);
    EXPECT_EQ(List::AddItems(abc, abc).size(), 3u);
    EXPECT_EQ(List::ToList(List::ToQueue(abc)), abc);
    EXPECT_EQ(List::Join(abc, "&"), "a&b&c");

    std::vector<int> numbers{1, 2, 3, 4, 5, 6, 7, 8, 9};
    auto shuffled = numbers;
    // Without a fixed seed, a shuffle could by chance return the original order and fail the test.
    Random::Seed(3);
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
    // The gap before index 4 is filled with zeros. AddOn changes slots itself, which the RemoveAll
    // check relies on.
    EXPECT_EQ(Array::AddOn(slots, 9, 4), (std::vector{1, 2, 0, 0, 9}));
    EXPECT_EQ(Array::Add<int>({}, 5), std::vector{5});
    EXPECT_EQ(Array::RemoveAll(slots, [](int item) { return item == 0; }), (std::vector{1, 2, 9}));
    // Plain int addition would overflow here, which is undefined in C++, so Plus has to wrap
    // round.
    EXPECT_EQ(Array::Plus(std::numeric_limits<int>::max(), {1}), std::numeric_limits<int>::min());

    OrderedMap<std::string, int> counts{{"x", 1}};
    DictionaryUtility::Merge(counts, {{{"x", 2}, {"y", 3}}, {{"y", 4}}});
    EXPECT_EQ(counts, (OrderedMap<std::string, int>{{"x", 3}, {"y", 7}}));
    EXPECT_EQ(DictionaryUtility::ToRouletteList(OrderedMap<char, int>{{'A', 2}, {'B', 0}, {'C', 1}}),
              (std::vector{'A', 'A', 'C'}));
    EXPECT_THROW(DictionaryUtility::AddRange(counts, OrderedMap<std::string, int>{{"z", 1}, {"x", 1}}),
                 std::invalid_argument);
    // z was added before the duplicate x threw, and it stays: x, y and z.
    EXPECT_EQ(counts.size(), 3u);
}
