// Conditions, rewards and unit lists as one line of text: "StageClear?context=Scenario&count=3". Every
// text can be read; who uses a query looks for its clauses by key and takes the first.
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

    std::string app; // what the query is about; may be empty
    std::vector<QueryClauseData> clauseData;

    bool operator==(const QueryData&) const = default;
};

// A cell of a table.
bool ReadValue(std::string_view text, QueryData& value);

struct QueryDataExtension {
    // "app?clauses"; clauses alone take the placeholder as their app; a single word is app and clause at once.
    static QueryData ToQueryData(std::string_view queryString, std::string_view appPlaceholder);
    static std::vector<QueryClauseData> ToQueryClauseList(std::string_view queryClauseString);
    static QueryClauseData ToQueryClauseData(std::string_view queryClauseStringSegment);
    // Skips empty texts and those in which the regular expression finds something.
    static std::vector<QueryData> ToQueryDataList(const std::vector<std::string>& queryStrings,
                                                  const std::string& filter = {});

    static std::string ToQueryString(const QueryData& query);
    static std::string ToQueryClauseString(const std::vector<QueryClauseData>& clauseData);

    // The entry "app" becomes the query's app.
    static QueryData ToQueryData(const OrderedMap<std::string, std::string>& dictionary);
    static std::vector<QueryClauseData> ToQueryClauseList(const OrderedMap<std::string, std::string>& dictionary);
    // Two clauses with one key are an error.
    static OrderedMap<std::string, std::string> ToDictionary(const QueryData& query);
    static std::pair<std::string, std::string> ToKeyValuePair(const QueryClauseData& clause)
    {
        return {clause.key, clause.value};
    }
};
