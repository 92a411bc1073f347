/*
 * Turns table rows into rewards for stages, and finds the row that applies to a stage. Each row
 * covers a range of stages, so a lookup matches the context, for chests also the quality, and then
 * asks whether the range covers the index.
 */
#include "stages/stage_bonuses.h"

#include "common/battle_settings.h"
#include "stages/context.h"
#include "stages/stage_table.h"

DEFINE_CLASS(ClearBonusChestTable)
DEFINE_CLASS(ClearBonusTable)
DEFINE_CLASS(ReentryBonusTable)

void ClearBonusChestReference::SubInitializeData(const InstanceScheme& row)
{
    progress = {row["stage_from"], row["stage_to"]};
    reward = {{{row["reward_0_model"], row["reward_0_amount_from"], row["reward_0_amount_to"]},
               {row["reward_1_model"], row["reward_1_amount_from"], row["reward_1_amount_to"]},
               {row["reward_2_model"], row["reward_2_amount_from"], row["reward_2_amount_to"]}}};
    // The dice point into this row's own `reward`, so that has to be filled first, and the row
    // must stay where it is in memory afterwards.
    table = Dice<const AssetRangeReward*>(
        OrderedMap<const AssetRangeReward*, float>{{&reward[0], row["reward_0_probability"]},
                                                   {&reward[1], row["reward_1_probability"]},
                                                   {&reward[2], row["reward_2_probability"]}});
    // The range keeps the rows of one context and quality apart: stages 1 to 10 give an MID ending
    // in `_1-10`.
    MID = FormatText("{0}_{1}_{2}-{3}", context, quality, progress.from, progress.to);
}

ClearBonusChestReference* ClearBonusChestTable::Find(ContextName context, StageQuality quality, int stageIndex)
{
    return i->FindReference([&](const ClearBonusChestReference& row) {
        return row.context == context && row.quality == quality && row.progress.Covers(stageIndex);
    });
}

int ClearBonusChestTable::FactorOf(const StageReference& stage)
{
    const Context* mode = ContextExtension::ToContext(stage.context);
    const bool isFirst = mode && !mode->stageControl.HasWon(stage.quality, stage.idx);
    // The larger factor applies only while the boss stage hasn't been won. It has to be read
    // before the victory is recorded, which is why Stage::OnCreate() stores it.
    return isFirst && stage.HasEnemy(UnitRankName::Boss) ? BattleSettings::i->firstBossRewardFactor : 1;
}

void ClearBonusReference::SubInitializeData(const InstanceScheme& row)
{
    progress = {row["from"], row["to"]};
    reward = {{{row["reward_0_model"], row["reward_0_amount"]},
               {row["reward_1_model"], row["reward_1_amount"]},
               {row["reward_2_model"], row["reward_2_amount"]}}};
    MID = FormatText("{0}_{1}-{2}", context, progress.from, progress.to);
}

ReentryBonusReference* ReentryBonusTable::Find(ContextName context, int stageIndex)
{
    return i->FindReference(
        [&](const ReentryBonusReference& row) { return row.context == context && row.progress.Covers(stageIndex); });
}
