// Tests the conversion of texts such as "Open?name=UIShop" to queries and back.
#include "core/query_data.h"

#include <gtest/gtest.h>

// Compares parsed queries with expected ones, including odd texts, then converts queries back to
// text and to a map.
TEST(QueryData, ConvertsToAndFromText)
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

    // The empty text and the one that matches the expression are left out.
    EXPECT_EQ(Query::ToQueryDataList({"", "//a", "b"}, "^//").size(), 1u);
    EXPECT_EQ(Query::ToQueryString({"Open", {}}), "Open");
    EXPECT_EQ(Query::ToQueryString({"Open", {{"x", "1"}, {"y", "2"}}}), "Open?x=1&y=2");
    const OrderedMap<std::string, std::string> map{{"app", "Close"}, {"name", "UIShop"}};
    EXPECT_EQ(Query::ToQueryData(map), (QueryData{"Close", {{"name", "UIShop"}}}));
    EXPECT_EQ(Query::ToDictionary(Query::ToQueryData(map)), map);
    // A query may repeat a key, but a map can't.
    EXPECT_THROW(Query::ToDictionary({"", {{"a", "1"}, {"a", "2"}}}), std::invalid_argument);
}
