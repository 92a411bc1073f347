/*
 * Converts the rows of three tables from flat columns into typed references and finds them by
 * their keys. Numbered column groups become lists of rewards, and a from/to pair becomes one range
 * of stages.
 */
#include "units/refund_tables.h"

DEFINE_CLASS(SalvageRefundTable)
DEFINE_CLASS(ReentryBonusTable)
DEFINE_CLASS(ForceBuffTable)

void SalvageRefundReference::SubInitializeData(const SalvageRefundScheme& scheme)
{
    type = scheme.type;
    quality = scheme.quality;
    asset = {{scheme.asset_0_model, scheme.asset_0_amount},
             {scheme.asset_1_model, scheme.asset_1_amount},
             {scheme.asset_2_model, scheme.asset_2_amount}};
    // Drops slots without a valid model, so asset holds zero to three rewards, still in column
    // order.
    std::erase_if(asset, [](const AssetReward& reward) { return !StringValidationExtension::IsValid(reward.model); });
}

SalvageRefundReference* SalvageRefundTable::Find(SalvageRefundType type, const std::string& quality)
{
    return i->FindReference(
        [&](const SalvageRefundReference& row) { return row.type == type && row.quality == quality; });
}

void ReentryBonusReference::SubInitializeData(const ReentryBonusScheme& scheme)
{
    context = StringAndGenericTypeExchangeExtension::ToType<ContextName>(scheme.context);
    progress = {scheme.from, scheme.to};
    // Unlike the salvage refunds, all three slots stay, even those without a model, so readers
    // must check each one.
    reward = {{{scheme.reward_0_model, scheme.reward_0_amount},
               {scheme.reward_1_model, scheme.reward_1_amount},
               {scheme.reward_2_model, scheme.reward_2_amount}}};
}

ReentryBonusReference* ReentryBonusTable::Find(ContextName context, int stageIndex)
{
    return i->FindReference(
        [&](const ReentryBonusReference& row) { return row.context == context && row.progress.Covers(stageIndex); });
}

void ForceBuffReference::SubInitializeData(const ForceBuffScheme& scheme)
{
    model = scheme.model;
    _effect = scheme.effect;
}

UnitEffectReference* ForceBuffReference::effect() const
{
    // Only the model name is stored and the effect is looked up at each call, so this table can
    // load before the effect table.
    return UnitEffectTable::i->FindReference(
        [&](const UnitEffectReference& effect) { return effect.model == _effect; });
}
