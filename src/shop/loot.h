// What a defeated enemy drops: nothing, a chest, gold or diamonds. The chances depend on the stage, and grow with the
// enemy's level and rank. Account::ChestChance() makes magic and better chests more likely.
#pragma once

#include "core/dice.h"
#include "core/ranges.h"
#include "core/stage_enums.h"
#include "core/unit_enums.h"
#include "data/tables.h"

class Stage;
class Unit;

// The chests have the same numbers as the members of Rarity.
ENUM(LootType, Empty, ChestNormal, ChestMagic, ChestRare, ChestEpic, ChestLegendary, Gold, Gem)

struct Loot {
    using Type = LootType;
};

namespace AccountExtension {
// Draws the unit's loot, gives it to the player, and shows it at the unit's position.
void ToLoot(const Unit& unit, const Stage& stage);
}

class LootChanceReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    FromToInt stage;
    Dice<LootType> table;
    MinMaxInt gold, gem;

    FIELDS(context, quality)
    void SubInitializeData(const InstanceScheme& row) override;
};

class LootChanceTable : public ReferenceDatabase<LootChanceTable, LootChanceReference> {
    CLASS(LootChanceTable, Database)
    static LootChanceReference* Find(ContextName context, StageQuality quality, int stageIndex);
};

// --- bonuses to the weights in LootChanceTable. A `value` of 100 adds 1 to a weight, but a weight of 0 stays 0.

class LootLevelMatrixReference : public InstanceReference {
public:
    FromToInt level; // of the enemy
    LootType key = LootType::Empty;
    int value = 0;

    FIELDS(key, value)
    void SubInitializeData(const InstanceScheme& row) override
    {
        level = {row["level_from"], row["level_to"]};
        MID = FormatText("{0}-{1}_{2}", level.from, level.to, key);
    }
};

class LootLevelMatrixTable : public ReferenceDatabase<LootLevelMatrixTable, LootLevelMatrixReference> {
    CLASS(LootLevelMatrixTable, Database)

    static OrderedMap<LootType, int> ToLootLevelTable(int level); // sums of the matching rows
    // Returns the product of the matching rows, or 1 if there are none. No rule uses it: chances grow by the sum.
    static float ToLootLevelFactor(LootType type, int level);
};

class LootRankMatrixReference : public InstanceReference {
public:
    UnitRankName rank = UnitRankName::None;
    LootType key = LootType::Empty;
    int value = 0;

    FIELDS(rank, key, value)
    void SubInitializeData(const InstanceScheme&) override { MID = FormatText("{0}_{1}", rank, key); }
};

class LootRankMatrixTable : public ReferenceDatabase<LootRankMatrixTable, LootRankMatrixReference> {
    CLASS(LootRankMatrixTable, Database)

    static OrderedMap<LootType, int> ToLootRankTable(UnitRankName rank);
    static float ToLootRankFactor(LootType type, UnitRankName rank);
};
