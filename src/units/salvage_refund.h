// The assets that the player gets back for salvaged units and items.
#pragma once

#include "core/asset_amounts.h"
#include "core/ordered_map.h"
#include "data/tables.h"

ENUM(SalvageRefundType, Unit, Item)

class SalvageRefundReference : public InstanceReference {
public:
    SalvageRefundType type = SalvageRefundType::Unit;
    std::string quality;            // number of a unit's stars ("3"), or rarity of an item ("Rare")
    std::vector<AssetReward> asset; // up to three

    FIELDS(type, quality)
    void SubInitializeData(const InstanceScheme& row) override;
};

class SalvageRefundTable : public ReferenceDatabase<SalvageRefundTable, SalvageRefundReference> {
    CLASS(SalvageRefundTable, Database)
    static SalvageRefundReference* Find(SalvageRefundType type, const std::string& quality);
};

// Adds up the refunds for several units or items, then pays them together.
//
//   SalvageTotal total;
//   for (const Item* item : items) total.Add(SalvageRefundType::Item, ToText(item->rarity()));
//   total.Pay();
class SalvageTotal {
public:
    // Returns false if the table has no refund for this type and quality.
    bool Add(SalvageRefundType type, const std::string& quality);
    // Adds the assets to the account and shows a notice. Returns false if there is nothing to pay.
    bool Pay() const;

    OrderedMap<std::string, std::int64_t> assets;
};
