/*
 * Checks that the map keeps the order of insertion while entries are changed, added and removed,
 * and that copies are independent of their source.
 */
#include "core/ordered_map.h"

#include <gtest/gtest.h>

TEST(OrderedMap, KeepsItsEntriesInTheOrderOfInsertion)
{
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}};
    int& kept = map["b"];
    kept = 3;
    map.Set("c", 4);
    for (int i = 0; i < 1000; ++i) map.Add(std::to_string(i), i);
    // The address of a value must survive the 1000 insertions.
    EXPECT_EQ(&kept, map.Find("b"));
    EXPECT_TRUE(map.Remove("a"));
    EXPECT_FALSE(map.Remove("a"));
    for (int i = 0; i < 1000; ++i) map.Remove(std::to_string(i));
    // A key that was removed goes to the end when it is added again.
    map.Add("a", 5);

    const auto expect = OrderedMap<std::string, int>{{"c", 4}, {"b", 3}, {"a", 5}};
    EXPECT_EQ(map, expect);
    EXPECT_THROW(map.Add("a", 6), std::invalid_argument);

    OrderedMap<std::string, int> copy = map;
    OrderedMap<std::string, int> moved = std::move(map);
    moved.Set("b", 0);
    EXPECT_EQ(copy, expect);
    EXPECT_EQ(*moved.Find("b"), 0);
    copy = moved;
    EXPECT_EQ(copy, moved);
    copy.Clear();
    EXPECT_TRUE(copy.isEmpty());
    EXPECT_EQ(copy.Find("b"), nullptr);
}
