// Queries: conditions, rewards or lists of units that tables write as one line of text. In
// "StageClear?context=Scenario&count=3", "StageClear" is the app, followed by two clauses with a key and a value each.
// Parsing never fails. If a key occurs twice, the game uses its first clause.
#pragma once

#include "core/ordered_map.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct QueryClauseData {
    std::string key, value;

    QueryClauseData() = default;
    QueryClauseData(std::string_view key, std::string_view value) : key(key), value(value) {}
    bool operator==(const QueryClauseData&) const = default;
};

struct QueryData {
    static constexpr std::string_view APP_KEY = "app";
    static constexpr char APP_DELIMITER = '?', CLAUSE_DELIMITER = '&', CLAUSE_ASSIGNEE = '=';

    std::string app; // the word before the "?"; may be empty
    std::vector<QueryClauseData> clauseData;

    bool operator==(const QueryData&) const = default;
};

// Reads a query from a table cell. Always returns true.
bool ReadValue(std::string_view text, QueryData& value);

struct QueryDataExtension {
    // Parses a text. In "a=1&b=2", which has no "?", the app becomes `appPlaceholder`. A single word becomes both the
    // app and a clause.
    static QueryData ToQueryData(std::string_view queryString, std::string_view appPlaceholder);
    static std::vector<QueryClauseData> ToQueryClauseList(std::string_view queryClauseString);
    static QueryClauseData ToQueryClauseData(std::string_view queryClauseStringSegment);
    // Parses several texts. Skips empty ones and those that match the regular expression `filter`.
    static std::vector<QueryData> ToQueryDataList(const std::vector<std::string>& queryStrings,
                                                  const std::string& filter = {});

    static std::string ToQueryString(const QueryData& query);
    static std::string ToQueryClauseString(const std::vector<QueryClauseData>& clauseData);

    // Makes a query of a dictionary, whose entry "app" becomes the app.
    static QueryData ToQueryData(const OrderedMap<std::string, std::string>& dictionary);
    static std::vector<QueryClauseData> ToQueryClauseList(const OrderedMap<std::string, std::string>& dictionary);
    // Throws if two clauses have the same key.
    static OrderedMap<std::string, std::string> ToDictionary(const QueryData& query);
    static std::pair<std::string, std::string> ToKeyValuePair(const QueryClauseData& clause)
    {
        return {clause.key, clause.value};
    }
};
