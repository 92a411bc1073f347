// Fees and rewards as the rows of tables name them: so much of one of the account's assets, and items and
// units as rewards.
#pragma once

#include "engine/fields.h"

#include <array>
#include <cstdint>
#include <string>

class Cell;

// Something that the player has to hold: an asset, an item or a unit.
class Requirement {
public:
    enum class Context { Asset, Item, Unit };

    virtual ~Requirement() = default;
    bool operator==(const Requirement&) const = default;
    virtual Context context() const = 0;
    virtual bool IsConsumable() const = 0; // whether he holds it now
};

class AssetRequirement : public Requirement {
public:
    std::string model;
    std::int64_t amount = 0;

    AssetRequirement() = default;
    AssetRequirement(std::string model, std::int64_t amount) : model(std::move(model)), amount(amount) {}
    AssetRequirement(const Cell& model, const Cell& amount); // nobody can pay an amount that can't be read
    FIELDS(model, amount)
    bool operator==(const AssetRequirement&) const = default;
    Context context() const override { return Context::Asset; }
    bool IsConsumable() const override;
};

// What it costs to rise from a level. Both fees always exist; one without a model can never be paid.
using LevelFees = std::array<AssetRequirement, 2>;

// What a row gives. Whoever owns the row hands it out.
class AbstractReward {
public:
    enum class Type { Asset, Item, Unit };

    bool operator==(const AbstractReward&) const = default;

protected:
    AbstractReward() = default;
};

class AssetReward : public AbstractReward {
public:
    std::string model;
    std::int64_t amount = 0;

    AssetReward() = default;
    AssetReward(std::string model, std::int64_t amount) : model(std::move(model)), amount(amount) {}
    FIELDS(model, amount)
    bool operator==(const AssetReward&) const = default;
};

// Whoever grants it settles the amount.
class AssetRangeReward : public AbstractReward {
public:
    std::string model;
    std::int64_t amount_from = 0, amount_to = 0;

    AssetRangeReward() = default;
    AssetRangeReward(std::string model, std::int64_t from, std::int64_t to)
        : model(std::move(model)), amount_from(from), amount_to(to)
    {}
    FIELDS(model, amount_from, amount_to)
    bool operator==(const AssetRangeReward&) const = default;
};

class ItemReward : public AbstractReward {
public:
    std::string model;
    int star = 0;

    ItemReward(std::string model, int star) : model(std::move(model)), star(star) {}
};

class UnitReward : public AbstractReward {
public:
    std::string model;
    int star = 0;

    UnitReward(std::string model, int star) : model(std::move(model)), star(star) {}
};
