#include "core/query_data.h"

#include "core/strings.h"

#include <algorithm>
#include <optional>
#include <regex>

static constexpr auto TakePiece = StringManipulationExtension::TakePiece;

// The key and the value that begin at `at`, which moves on to the next delimiter or the end.
static std::pair<std::string_view, std::string_view> TakeClause(const char*& at, const char* end, char delimiter)
{
    const auto takeWord = [&] {
        const char* const start = at;
        while (at != end && *at != QueryData::CLAUSE_ASSIGNEE && *at != delimiter) ++at;
        return std::string_view(start, at);
    };
    const std::string_view key = takeWord();
    if (at == end || *at != QueryData::CLAUSE_ASSIGNEE) return {key, key};
    ++at;
    const std::string_view value = takeWord();
    at = std::find(at, end, delimiter); // what follows a second "=" is dropped
    return {key, value};
}

QueryData QueryDataExtension::ToQueryData(std::string_view queryString, std::string_view appPlaceholder)
{
    const std::string_view trimmed = StringManipulationExtension::TrimHard(queryString);
    std::string_view rest = trimmed;
    const std::string_view app = TakePiece(rest, QueryData::APP_DELIMITER);
    if (app.size() < trimmed.size())
        return {std::string(app), ToQueryClauseList(TakePiece(rest, QueryData::APP_DELIMITER))};
    const bool hasClauses = queryString.find(QueryData::CLAUSE_ASSIGNEE) != std::string_view::npos;
    return {std::string(hasClauses ? appPlaceholder : queryString), ToQueryClauseList(queryString)};
}

std::vector<QueryClauseData> QueryDataExtension::ToQueryClauseList(std::string_view queryClauseString)
{
    const std::string_view text = StringManipulationExtension::TrimHard(queryClauseString);
    const char *at = text.data(), *const end = at + text.size();
    std::vector<QueryClauseData> clauses;
    clauses.reserve(3); // few queries have more
    for (;; ++at) {
        const auto [key, value] = TakeClause(at, end, QueryData::CLAUSE_DELIMITER);
        clauses.emplace_back(key, value);
        if (at == end) return clauses;
    }
}

QueryClauseData QueryDataExtension::ToQueryClauseData(std::string_view queryClauseStringSegment)
{
    const char* at = queryClauseStringSegment.data();
    const auto [key, value] = TakeClause(at, at + queryClauseStringSegment.size(), QueryData::CLAUSE_ASSIGNEE);
    return {key, value};
}

std::vector<QueryData> QueryDataExtension::ToQueryDataList(const std::vector<std::string>& queryStrings,
                                                           const std::string& filter)
{
    std::vector<QueryData> list;
    std::optional<std::regex> expression; // making one takes longer than reading many queries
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
        if (&clause != &clauseData.front()) text += QueryData::CLAUSE_DELIMITER;
        text += clause.key + QueryData::CLAUSE_ASSIGNEE + clause.value;
    }
    return text;
}

QueryData QueryDataExtension::ToQueryData(const OrderedMap<std::string, std::string>& dictionary)
{
    QueryData query;
    for (const auto& [key, value] : dictionary) {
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
    for (const auto& [key, value] : dictionary) clauses.push_back({key, value});
    return clauses;
}

OrderedMap<std::string, std::string> QueryDataExtension::ToDictionary(const QueryData& query)
{
    OrderedMap<std::string, std::string> dictionary;
    if (!query.app.empty()) dictionary.Add(std::string(QueryData::APP_KEY), query.app);
    for (const auto& clause : query.clauseData) dictionary.Add(clause.key, clause.value);
    return dictionary;
}
