#include "stages/stage_bonuses.h"

DEFINE_CLASS(ClearBonusChestTable)
DEFINE_CLASS(ClearBonusTable)
DEFINE_CLASS(ReentryBonusTable)

void ClearBonusChestReference::SubInitializeData(const ClearBonusChestScheme& scheme)
{
    context = scheme.context;
    quality = scheme.quality;
    progress = {scheme.stage_from, scheme.stage_to};
    reward = {{{scheme.reward_0_model, scheme.reward_0_amount_from, scheme.reward_0_amount_to},
               {scheme.reward_1_model, scheme.reward_1_amount_from, scheme.reward_1_amount_to},
               {scheme.reward_2_model, scheme.reward_2_amount_from, scheme.reward_2_amount_to}}};
    table = Dice<const AssetRangeReward*>(
        OrderedMap<const AssetRangeReward*, float>{{&reward[0], scheme.reward_0_probability},
                                                   {&reward[1], scheme.reward_1_probability},
                                                   {&reward[2], scheme.reward_2_probability}});
}

ClearBonusChestReference* ClearBonusChestTable::Find(ContextName context, StageQuality quality, int stageIndex)
{
    return i->FindReference([&](const ClearBonusChestReference& row) {
        return row.context == context && row.quality == quality && row.progress.Covers(stageIndex);
    });
}

void ClearBonusReference::SubInitializeData(const ClearBonusScheme& scheme)
{
    context = StringAndGenericTypeExchangeExtension::ToType<ContextName>(scheme.context);
    progress = {scheme.from, scheme.to};
    reward = {{{scheme.reward_0_model, scheme.reward_0_amount},
               {scheme.reward_1_model, scheme.reward_1_amount},
               {scheme.reward_2_model, scheme.reward_2_amount}}};
}

ReentryBonusReference* ReentryBonusTable::Find(ContextName context, int stageIndex)
{
    return i->FindReference(
        [&](const ReentryBonusReference& row) { return row.context == context && row.progress.Covers(stageIndex); });
}
