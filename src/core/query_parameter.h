// The parameters of a query as typed values.
//
//   const int stage = Parameter<int>(query, "stage");          of "StageClear?context=Scenario&stage=3"
#pragma once

#include "core/query_data.h"
#include "core/type_parsing.h"

#include <string>
#include <string_view>

// The value of the first clause of this key. Throws when there is none, or one of another type.
template <class T>
T Parameter(const QueryData& query, std::string_view key)
{
    for (const QueryClauseData& clause : query.clauseData)
        if (clause.key == key) return StringAndGenericTypeExchangeExtension::ToType<T>(clause.value);
    throw std::invalid_argument("There is no " + std::string(key));
}
