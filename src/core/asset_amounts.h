// Fees and rewards as the rows of tables name them: so much of one of the account's assets.
#pragma once

#include "platform/fields.h"

#include <array>
#include <cstdint>
#include <string>

class AssetRequirement {
public:
    std::string model;
    std::int64_t amount = 0;

    FIELDS(model, amount)
    bool operator==(const AssetRequirement&) const = default;
};

// What it costs to rise from a level. Both fees always exist; one without a model can never be paid.
using LevelFees = std::array<AssetRequirement, 2>;

class AssetReward {
public:
    std::string model;
    std::int64_t amount = 0;

    FIELDS(model, amount)
    bool operator==(const AssetReward&) const = default;
};

// Whoever grants it settles the amount.
class AssetRangeReward {
public:
    std::string model;
    std::int64_t amount_from = 0, amount_to = 0;

    FIELDS(model, amount_from, amount_to)
    bool operator==(const AssetRangeReward&) const = default;
};
