// What the account gets back for salvaged units and items.
#pragma once

#include "core/asset_amounts.h"
#include "core/ordered_map.h"
#include "data/tables.h"

ENUM(SalvageRefundType, Unit, Item)

class SalvageRefundScheme : public InstanceScheme {
public:
    SalvageRefundType type = SalvageRefundType::Unit;
    std::string quality;
    std::string asset_0_model;
    std::uint32_t asset_0_amount = 0;
    std::string asset_1_model;
    std::uint32_t asset_1_amount = 0;
    std::string asset_2_model;
    std::uint32_t asset_2_amount = 0;

    FIELDS(type, quality, asset_0_model, asset_0_amount, asset_1_model, asset_1_amount, asset_2_model, asset_2_amount)

protected:
    std::string GetMID() const override { return FormatText("{0}_{1}", type, quality); }
};

class SalvageRefundReference : public InstanceReference {
public:
    SalvageRefundType type = SalvageRefundType::Unit;
    std::string quality;            // a unit's stars in digits, an item's rarity by name
    std::vector<AssetReward> asset; // up to three

    void SubInitializeData(const SalvageRefundScheme& scheme);
};

class SalvageRefundTable : public ReferenceDatabase<SalvageRefundTable, SalvageRefundScheme, SalvageRefundReference> {
    CLASS(SalvageRefundTable, Database)
    static SalvageRefundReference* Find(SalvageRefundType type, const std::string& quality);
};

// What comes back for all that goes together.
//
//   SalvageTotal total;
//   for (const Item* item : items) total.Add(SalvageRefundType::Item, ToText(item->rarity()));
//   total.Pay();
class SalvageTotal {
public:
    // False when no row gives anything for it.
    bool Add(SalvageRefundType type, const std::string& quality);
    // Into the account, with a notice; false when there is nothing to pay.
    bool Pay() const;

    OrderedMap<std::string, std::int64_t> assets;
};
