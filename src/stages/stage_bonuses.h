// What stages earn: for a victory, drawn and fixed rewards, and a bonus for those who fight them again.
#pragma once

#include "core/asset_amounts.h"
#include "core/dice.h"
#include "core/ranges.h"
#include "core/stage_enums.h"
#include "data/tables.h"

#include <array>

class ClearBonusChestScheme : public InstanceScheme {
public:
    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    int stage_from = 0, stage_to = 0;
    std::string reward_0_model;
    int reward_0_amount_from = 0, reward_0_amount_to = 0;
    float reward_0_probability = 0;
    std::string reward_1_model;
    int reward_1_amount_from = 0, reward_1_amount_to = 0;
    float reward_1_probability = 0;
    std::string reward_2_model;
    int reward_2_amount_from = 0, reward_2_amount_to = 0;
    float reward_2_probability = 0;

    FIELDS(context, quality, stage_from, stage_to, reward_0_model, reward_0_amount_from, reward_0_amount_to,
           reward_0_probability, reward_1_model, reward_1_amount_from, reward_1_amount_to, reward_1_probability,
           reward_2_model, reward_2_amount_from, reward_2_amount_to, reward_2_probability)

protected:
    std::string GetMID() const override
    {
        return FormatText("{0}_{1}_{2}-{3}", context, quality, stage_from, stage_to);
    }
};

// Rewards that are drawn, each as likely as its weight.
class ClearBonusChestReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    FromToInt progress; // the stages that it is for
    std::array<AssetRangeReward, 3> reward;
    Dice<const AssetRangeReward*> table; // holds those that can fall; a throw gives none where none can

    void SubInitializeData(const ClearBonusChestScheme& scheme);
};

class ClearBonusChestTable
    : public ReferenceDatabase<ClearBonusChestTable, ClearBonusChestScheme, ClearBonusChestReference> {
    CLASS(ClearBonusChestTable, Database)
    // None when no row covers the stage.
    static ClearBonusChestReference* Find(ContextName context, StageQuality quality, int stageIndex);
};

class ClearBonusScheme : public InstanceScheme {
public:
    std::string context;
    int from = 0, to = 0;
    std::string reward_0_model;
    int reward_0_amount = 0;
    std::string reward_1_model;
    int reward_1_amount = 0;
    std::string reward_2_model;
    int reward_2_amount = 0;

    FIELDS(context, from, to, reward_0_model, reward_0_amount, reward_1_model, reward_1_amount, reward_2_model,
           reward_2_amount)

protected:
    std::string GetMID() const override { return FormatText("{0}_{1}-{2}", context, from, to); }
};

// Fixed rewards for some stages, of a victory or of fighting again.
class ClearBonusReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    FromToInt progress; // the stages that it is for
    std::array<AssetReward, 3> reward;

    void SubInitializeData(const ClearBonusScheme& scheme);
};

class ClearBonusTable : public ReferenceDatabase<ClearBonusTable, ClearBonusScheme, ClearBonusReference> {
    CLASS(ClearBonusTable, Database)
};

using ReentryBonusScheme = ClearBonusScheme;
using ReentryBonusReference = ClearBonusReference;

class ReentryBonusTable : public ReferenceDatabase<ReentryBonusTable, ReentryBonusScheme, ReentryBonusReference> {
    CLASS(ReentryBonusTable, Database)
    // None when no row covers the stage.
    static ReentryBonusReference* Find(ContextName context, int stageIndex);
};
