// What a fallen foe leaves: nothing, a chest, gold or gems. The chances go by the stage, and grow with the foe's
// level and rank and the player's luck.
#pragma once

#include "core/dice.h"
#include "core/ranges.h"
#include "core/stage_enums.h"
#include "core/unit_enums.h"
#include "data/tables.h"

class Stage;
class Unit;

// A chest's number is that of its rarity.
ENUM(LootType, Empty, ChestNormal, ChestMagic, ChestRare, ChestEpic, ChestLegendary, Gold, Gem)

struct Loot {
    using Type = LootType;
    // Gives it to the player, and shows it where the unit fell.
    static void Drop(const Unit& unit, const Stage& stage);
};

class LootChanceScheme : public InstanceScheme {
public:
    ContextName context = ContextName::None;
    std::string hook; // a name for the row, nothing more
    StageQuality quality = StageQuality::Normal;
    int stage_from = 0, stage_to = 0;
    float chance_empty = 0, chance_chest_normal = 0, chance_chest_magic = 0, chance_chest_rare = 0,
          chance_chest_epic = 0, chance_chest_legendary = 0;
    float chance_gold = 0;
    int amount_gold_min = 0, amount_gold_max = 0;
    float chance_gem = 0;
    int amount_gem_min = 0, amount_gem_max = 0;

    FIELDS(context, hook, quality, stage_from, stage_to, chance_empty, chance_chest_normal, chance_chest_magic,
           chance_chest_rare, chance_chest_epic, chance_chest_legendary, chance_gold, amount_gold_min, amount_gold_max,
           chance_gem, amount_gem_min, amount_gem_max)

protected:
    std::string GetMID() const override
    {
        return FormatText("{0}_{1}_{2}_{3}_{4}", context, hook, quality, stage_from, stage_to);
    }
};

class LootChanceReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    FromToInt stage;
    Dice<LootType> table;
    MinMaxInt gold, gem;

    void SubInitializeData(const LootChanceScheme& scheme);
};

class LootChanceTable : public ReferenceDatabase<LootChanceTable, LootChanceScheme, LootChanceReference> {
    CLASS(LootChanceTable, Database)
    static LootChanceReference* Find(ContextName context, StageQuality quality, int stageIndex);
};

// --- bonuses, in hundredths of a weight, to the chances that there are

class LootLevelMatrixScheme : public InstanceScheme {
public:
    int level_from = 0, level_to = 0;
    LootType key = LootType::Empty;
    int value = 0;

    FIELDS(level_from, level_to, key, value)

protected:
    std::string GetMID() const override { return FormatText("{0}-{1}_{2}", level_from, level_to, key); }
};

class LootLevelMatrixReference : public InstanceReference {
public:
    FromToInt level; // of the foe
    LootType key = LootType::Empty;
    int value = 0;

    void SubInitializeData(const LootLevelMatrixScheme& scheme)
    {
        level = {scheme.level_from, scheme.level_to};
        key = scheme.key;
        value = scheme.value;
    }
};

class LootLevelMatrixTable
    : public ReferenceDatabase<LootLevelMatrixTable, LootLevelMatrixScheme, LootLevelMatrixReference> {
    CLASS(LootLevelMatrixTable, Database)
};

class LootRankMatrixScheme : public InstanceScheme {
public:
    UnitRankName rank = UnitRankName::None;
    LootType key = LootType::Empty;
    int value = 0;

    FIELDS(rank, key, value)

protected:
    std::string GetMID() const override { return FormatText("{0}_{1}", rank, key); }
};

class LootRankMatrixReference : public InstanceReference {
public:
    UnitRankName rank = UnitRankName::None;
    LootType key = LootType::Empty;
    int value = 0;

    void SubInitializeData(const LootRankMatrixScheme& scheme)
    {
        rank = scheme.rank;
        key = scheme.key;
        value = scheme.value;
    }
};

class LootRankMatrixTable
    : public ReferenceDatabase<LootRankMatrixTable, LootRankMatrixScheme, LootRankMatrixReference> {
    CLASS(LootRankMatrixTable, Database)
};
