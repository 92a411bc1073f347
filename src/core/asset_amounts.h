// Fees and rewards as table rows name them: an amount of an asset, an item or a unit.
#pragma once

#include "engine/fields.h"

#include <array>
#include <cstdint>
#include <string>

class Cell;

// What an action requires the player to have: an amount of an asset, an item or a unit.
class Requirement {
public:
    enum class Context { Asset, Item, Unit };

    virtual ~Requirement() = default;
    bool operator==(const Requirement&) const = default;
    virtual Context context() const = 0;
    virtual bool IsConsumable() const = 0; // returns whether the player has it now
};

class AssetRequirement : public Requirement {
public:
    std::string model;
    std::int64_t amount = 0;

    AssetRequirement() = default;
    AssetRequirement(std::string model, std::int64_t amount) : model(std::move(model)), amount(amount) {}
    AssetRequirement(const Cell& model, const Cell& amount); // an unreadable amount can never be paid
    FIELDS(model, amount)
    bool operator==(const AssetRequirement&) const = default;
    Context context() const override { return Context::Asset; }
    bool IsConsumable() const override;
};

// What it costs to rise from one level to the next. Every row needs both fees: an empty one can never be paid.
using LevelFees = std::array<AssetRequirement, 2>;

// A reward that a table row names. These classes only hold data; the owner of the row gives the reward to the player.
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

// An amount between two limits, chosen when the reward is given.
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
