// What stages earn: for a victory, drawn and fixed rewards, and a bonus for those who fight them again.
#pragma once

#include "core/asset_amounts.h"
#include "core/dice.h"
#include "core/ranges.h"
#include "core/stage_enums.h"
#include "data/tables.h"

#include <array>

class StageReference;

// Rewards that are drawn, each as likely as its weight.
class ClearBonusChestReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    FromToInt progress; // the stages that it is for
    std::array<AssetRangeReward, 3> reward;
    Dice<const AssetRangeReward*> table; // holds those that can fall; a throw gives none where none can

    FIELDS(context, quality)
    void SubInitializeData(const InstanceScheme& row) override;
};

class ClearBonusChestTable : public ReferenceDatabase<ClearBonusChestTable, ClearBonusChestReference> {
    CLASS(ClearBonusChestTable, Database)
    // None when no row covers the stage.
    static ClearBonusChestReference* Find(ContextName context, StageQuality quality, int stageIndex);
    // How many times the next victory pays what is drawn: more than once for a boss who has never fallen yet.
    static int FactorOf(const StageReference& stage);
};

// Fixed rewards for some stages, of a victory or of fighting again.
class ClearBonusReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    FromToInt progress; // the stages that it is for
    std::array<AssetReward, 3> reward;

    FIELDS(context)
    void SubInitializeData(const InstanceScheme& row) override;
};

class ClearBonusTable : public ReferenceDatabase<ClearBonusTable, ClearBonusReference> {
    CLASS(ClearBonusTable, Database)
};

// Its stages are counted on through all difficulties: 201 is the first one of Nightmare.
using ReentryBonusReference = ClearBonusReference;

class ReentryBonusTable : public ReferenceDatabase<ReentryBonusTable, ReentryBonusReference> {
    CLASS(ReentryBonusTable, Database)
    // None when no row covers the stage.
    static ReentryBonusReference* Find(ContextName context, int stageIndex);
};
