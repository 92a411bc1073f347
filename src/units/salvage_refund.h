// What the account gets back for salvaged units and items.
#pragma once

#include "core/asset_amounts.h"
#include "core/ordered_map.h"
#include "data/tables.h"

ENUM(SalvageRefundType, Unit, Item)

class SalvageRefundReference : public InstanceReference {
public:
    SalvageRefundType type = SalvageRefundType::Unit;
    std::string quality;            // a unit's stars in digits, an item's rarity by name
    std::vector<AssetReward> asset; // up to three

    FIELDS(type, quality)
    void SubInitializeData(const InstanceScheme& row) override;
};

class SalvageRefundTable : public ReferenceDatabase<SalvageRefundTable, SalvageRefundReference> {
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
