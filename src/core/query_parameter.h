// Reads the clauses of a query as typed values.
//
//   Parameter<int>(query, "stage")          3 for the query "StageClear?context=Scenario&stage=3"
#pragma once

#include "core/query_data.h"
#include "core/type_parsing.h"

#include <string>
#include <string_view>

// Returns the value of the first clause with this key. Throws if there is none or if its value isn't a T.
template <class T>
T Parameter(const QueryData& query, std::string_view key)
{
    for (const QueryClauseData& clause : query.clauseData)
        if (clause.key == key) return StringAndGenericTypeExchangeExtension::ToType<T>(clause.value);
    throw std::invalid_argument("There is no " + std::string(key));
}
