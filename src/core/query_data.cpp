/*
 * Converts queries between text, QueryData and dictionaries. Parsing works from the outside in:
 * the app is split off at "?", the rest is cut into clauses at "&", and each clause into key and
 * value at "=". The pieces are views of the caller's text until they are copied into the strings
 * of the result. Writing reverses these steps, but a query that was read without "?" may come out
 * in a longer form: "a=1", read with the placeholder "None", is written as "None?a=1".
 */
#include "core/query_data.h"

#include "core/strings.h"

#include <algorithm>
#include <optional>
#include <regex>

static constexpr auto TakePiece = StringManipulationExtension::TakePiece;

bool ReadValue(std::string_view text, QueryData& value)
{
    value = QueryDataExtension::ToQueryData(text, "None");
    return true;
}

QueryData QueryDataExtension::ToQueryData(std::string_view queryString, std::string_view appPlaceholder)
{
    const std::string_view trimmed = StringManipulationExtension::TrimHard(queryString);
    std::string_view rest = trimmed;
    const std::string_view app = TakePiece(rest, QueryData::APP_DELIMITER);
    // The app is shorter than the text only if a "?" was found. The second TakePiece() ends the
    // clauses at a further "?", so "A?b=1?c=2" keeps only b=1.
    if (app.size() < trimmed.size())
        return {std::string(app), ToQueryClauseList(TakePiece(rest, QueryData::APP_DELIMITER))};
    const bool hasClauses = queryString.find(QueryData::CLAUSE_ASSIGNEE) != std::string_view::npos;
    return {std::string(hasClauses ? appPlaceholder : queryString), ToQueryClauseList(queryString)};
}

std::vector<QueryClauseData> QueryDataExtension::ToQueryClauseList(std::string_view queryClauseString)
{
    std::string_view rest = StringManipulationExtension::TrimHard(queryClauseString);
    // There is one clause more than there are delimiters, so the result is never empty: an empty
    // text gives one clause with an empty key and value.
    std::vector<QueryClauseData> clauses(1 + std::ranges::count(rest, QueryData::CLAUSE_DELIMITER));
    for (QueryClauseData& clause : clauses) clause = ToQueryClauseData(TakePiece(rest, QueryData::CLAUSE_DELIMITER));
    return clauses;
}

QueryClauseData QueryDataExtension::ToQueryClauseData(std::string_view queryClauseStringSegment)
{
    std::string_view rest = queryClauseStringSegment;
    const std::string_view key = TakePiece(rest, QueryData::CLAUSE_ASSIGNEE);
    // Comparing the sizes tells "count=", whose value is empty, from "count", whose value becomes
    // the key itself. A second "=" ends the value: "a=b=c" gives "b".
    const bool hasValue = key.size() < queryClauseStringSegment.size();
    return {key, hasValue ? TakePiece(rest, QueryData::CLAUSE_ASSIGNEE) : key};
}

std::vector<QueryData> QueryDataExtension::ToQueryDataList(const std::vector<std::string>& queryStrings,
                                                           const std::string& filter)
{
    std::vector<QueryData> list;
    std::optional<std::regex> expression; // compiled only once, because that takes longer than parsing many queries
    // An empty expression would match every text and so drop them all. An invalid one throws
    // std::regex_error.
    if (!filter.empty()) expression.emplace(filter);
    list.reserve(queryStrings.size());
    for (const std::string& text : queryStrings)
        if (!text.empty() && !(expression && std::regex_search(text, *expression)))
            list.push_back(ToQueryData(text, "None"));
    return list;
}

std::string QueryDataExtension::ToQueryString(const QueryData& query)
{
    const std::string clauses = ToQueryClauseString(query.clauseData);
    return clauses.empty() ? query.app : query.app + QueryData::APP_DELIMITER + clauses;
}

std::string QueryDataExtension::ToQueryClauseString(const std::vector<QueryClauseData>& clauseData)
{
    std::string text;
    for (const auto& clause : clauseData) {
        // Addresses are compared, not contents, so a later clause equal to the first still gets
        // its delimiter.
        if (&clause != &clauseData.front()) text += QueryData::CLAUSE_DELIMITER;
        text += clause.key + QueryData::CLAUSE_ASSIGNEE + clause.value;
    }
    return text;
}

QueryData QueryDataExtension::ToQueryData(const OrderedMap<std::string, std::string>& dictionary)
{
    QueryData query;
    for (const auto& [key, value] : dictionary) {
        // The app entry may stand anywhere in the dictionary. Without one, the app stays empty.
        if (key == QueryData::APP_KEY)
            query.app = value;
        else
            query.clauseData.push_back({key, value});
    }
    return query;
}

std::vector<QueryClauseData>
QueryDataExtension::ToQueryClauseList(const OrderedMap<std::string, std::string>& dictionary)
{
    std::vector<QueryClauseData> clauses;
    // An entry "app" gets no special treatment here and becomes a clause like the others.
    for (const auto& [key, value] : dictionary) clauses.push_back({key, value});
    return clauses;
}

OrderedMap<std::string, std::string> QueryDataExtension::ToDictionary(const QueryData& query)
{
    OrderedMap<std::string, std::string> dictionary;
    // The app goes in first, so a clause with the key "app" makes Add() throw if the app isn't
    // empty. An empty app is left out, and the way back restores it as empty.
    if (!query.app.empty()) dictionary.Add(std::string(QueryData::APP_KEY), query.app);
    for (const auto& clause : query.clauseData) dictionary.Add(clause.key, clause.value);
    return dictionary;
}
