#include "units/salvage_refund.h"

DEFINE_CLASS(SalvageRefundTable)

void SalvageRefundReference::SubInitializeData(const SalvageRefundScheme& scheme)
{
    type = scheme.type;
    quality = scheme.quality;
    asset = {{scheme.asset_0_model, scheme.asset_0_amount},
             {scheme.asset_1_model, scheme.asset_1_amount},
             {scheme.asset_2_model, scheme.asset_2_amount}};
    std::erase_if(asset, [](const AssetReward& reward) { return !StringValidationExtension::IsValid(reward.model); });
}

SalvageRefundReference* SalvageRefundTable::Find(SalvageRefundType type, const std::string& quality)
{
    return i->FindReference(
        [&](const SalvageRefundReference& row) { return row.type == type && row.quality == quality; });
}
