// The saved record of the account: all values of the player that belong to no table, by key.
#pragma once

#include "core/ordered_map.h"
#include "engine/fields.h"

#include <cstdint>
#include <string>

struct AccountSnapshot {
    std::string ID; // identity of the player who owns the record
    OrderedMap<std::string, bool> data_bool;
    OrderedMap<std::string, int> data_int;
    OrderedMap<std::string, std::int64_t> data_long;
    OrderedMap<std::string, float> data_float;
    OrderedMap<std::string, double> data_double;
    OrderedMap<std::string, std::string> data_string;

    FIELDS(ID, data_bool, data_int, data_long, data_float, data_double, data_string)
};
