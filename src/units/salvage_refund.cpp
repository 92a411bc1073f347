/*
 * Reads the salvage refunds and pays them out. Add() looks up one refund and sums its rewards per
 * asset in a SalvageTotal; Pay() then credits the sums and shows them in a single notice.
 */
#include "units/salvage_refund.h"

#include "account/asset.h"
#include "ui/ui_notice.h"

DEFINE_CLASS(SalvageRefundTable)

void SalvageRefundReference::SubInitializeData(const InstanceScheme& row)
{
    asset = {{row["asset_0_model"], row["asset_0_amount"]},
             {row["asset_1_model"], row["asset_1_amount"]},
             {row["asset_2_model"], row["asset_2_amount"]}};
    std::erase_if(asset, [](const AssetReward& reward) { return !StringValidationExtension::IsValid(reward.model); });
    // The key joins both lookup fields: type Unit with quality "3" gives "Unit_3".
    MID = FormatText("{0}_{1}", type, quality);
}

SalvageRefundReference* SalvageRefundTable::Find(SalvageRefundType type, const std::string& quality)
{
    return i->FindReference(
        [&](const SalvageRefundReference& row) { return row.type == type && row.quality == quality; });
}

bool SalvageTotal::Add(SalvageRefundType type, const std::string& quality)
{
    const SalvageRefundReference* refund = SalvageRefundTable::Find(type, quality);
    if (!refund) return false;
    // Refunds of the same asset share one entry: two refunds of 5 become a single payment of 10.
    for (const AssetReward& reward : refund->asset) assets[reward.model] += reward.amount;
    return true;
}

bool SalvageTotal::Pay() const
{
    // A flat list in which each asset's model is followed by its amount as text.
    UINotice::Message given;
    for (const auto& [model, amount] : assets)
        if (Asset* asset = AssetExtension::ToAssetEntity(model)) {
            // Models that match no asset are skipped: neither paid nor listed in the notice.
            asset->Add(amount);
            given.insert(given.end(), {model, ToText(amount)});
        }
    if (!given.empty()) UINotice::Play("UIAddAssetNotice", given);
    return !given.empty();
}
