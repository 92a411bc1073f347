// What the account gets back or extra: for salvaged units and items, for fighting stages again, and for
// fighting with units of one force.
#pragma once

#include "account/asset_amounts.h"
#include "core/ranges.h"
#include "data/tables.h"
#include "stages/stage_enums.h"
#include "units/unit_effect.h"

#include <array>

ENUM(SalvageRefundType, Unit, Item)

class SalvageRefundScheme : public InstanceScheme {
public:
    SalvageRefundType type = SalvageRefundType::Unit;
    std::string quality;
    std::string asset_0_model;
    std::uint32_t asset_0_amount = 0;
    std::string asset_1_model;
    std::uint32_t asset_1_amount = 0;
    std::string asset_2_model;
    std::uint32_t asset_2_amount = 0;

    FIELDS(type, quality, asset_0_model, asset_0_amount, asset_1_model, asset_1_amount, asset_2_model, asset_2_amount)

protected:
    std::string GetMID() const override { return FormatText("{0}_{1}", type, quality); }
};

class SalvageRefundReference : public InstanceReference {
public:
    SalvageRefundType type = SalvageRefundType::Unit;
    std::string quality;            // a unit's stars in digits, an item's rarity by name
    std::vector<AssetReward> asset; // up to three

    void SubInitializeData(const SalvageRefundScheme& scheme);
};

class SalvageRefundTable : public ReferenceDatabase<SalvageRefundTable, SalvageRefundScheme, SalvageRefundReference> {
    CLASS(SalvageRefundTable, Database)
    static SalvageRefundReference* Find(SalvageRefundType type, const std::string& quality);
};

class ReentryBonusScheme : public InstanceScheme {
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

class ReentryBonusReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    FromToInt progress; // the stages that it is for
    std::array<AssetReward, 3> reward;

    void SubInitializeData(const ReentryBonusScheme& scheme);
};

class ReentryBonusTable : public ReferenceDatabase<ReentryBonusTable, ReentryBonusScheme, ReentryBonusReference> {
    CLASS(ReentryBonusTable, Database)
    // None when no row covers the stage.
    static ReentryBonusReference* Find(ContextName context, int stageIndex);
};

class ForceBuffScheme : public ModelScheme {
public:
    std::string effect;

    FIELDS(model, effect)
};

class ForceBuffReference : public InstanceReference {
public:
    std::string model, _effect;

    void SubInitializeData(const ForceBuffScheme& scheme);
    // None when there is no such effect.
    UnitEffectReference* effect() const;
};

class ForceBuffTable : public ReferenceDatabase<ForceBuffTable, ForceBuffScheme, ForceBuffReference> {
    CLASS(ForceBuffTable, Database)
};
