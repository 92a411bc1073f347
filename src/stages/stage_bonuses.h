// Rewards of stages: random ones for a victory, and fixed ones for starting the scenario again.
#pragma once

#include "core/asset_amounts.h"
#include "core/dice.h"
#include "core/ranges.h"
#include "core/stage_enums.h"
#include "data/tables.h"

#include <array>

class StageReference;

// Random rewards for victories in a range of stages, drawn by weight.
class ClearBonusChestReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    FromToInt progress; // the stages that the row covers
    std::array<AssetRangeReward, 3> reward;
    Dice<const AssetRangeReward*> table; // rewards with a weight above 0; Throw() returns `nullptr` if there are none

    FIELDS(context, quality)
    void SubInitializeData(const InstanceScheme& row) override;
};

class ClearBonusChestTable : public ReferenceDatabase<ClearBonusChestTable, ClearBonusChestReference> {
    CLASS(ClearBonusChestTable, Database)
    // Returns `nullptr` if no row covers the stage.
    static ClearBonusChestReference* Find(ContextName context, StageQuality quality, int stageIndex);
    // Returns the factor for the amounts of the random rewards: above 1 in a boss stage that the player hasn't won yet.
    static int FactorOf(const StageReference& stage);
};

// Fixed rewards for a range of stages. Only those of ReentryBonusTable are paid so far.
class ClearBonusReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    FromToInt progress; // the stages that the row covers
    std::array<AssetReward, 3> reward;

    FIELDS(context)
    void SubInitializeData(const InstanceScheme& row) override;
};

class ClearBonusTable : public ReferenceDatabase<ClearBonusTable, ClearBonusReference> {
    CLASS(ClearBonusTable, Database)
};

// In ReentryBonusTable, `progress` counts the stages across all difficulties: 201 is the first stage of Nightmare.
using ReentryBonusReference = ClearBonusReference;

class ReentryBonusTable : public ReferenceDatabase<ReentryBonusTable, ReentryBonusReference> {
    CLASS(ReentryBonusTable, Database)
    // Returns `nullptr` if no row covers the stage.
    static ReentryBonusReference* Find(ContextName context, int stageIndex);
};
