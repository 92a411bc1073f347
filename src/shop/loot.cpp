/*
 * Decides what a unit leaves behind in a stage. ToLoot finds the row for the game mode, quality
 * and stage, adjusts a copy of its dice by the unit's level and rank and by the account's luck,
 * and throws once. The result goes to Asset::Loot or Chest::Loot, or nothing drops. The level and
 * rank tables share the helpers Sums and Product, which differ only in the rows they are given.
 */
#include "shop/loot.h"

#include "account/account.h"
#include "account/asset.h"
#include "shop/chest.h"
#include "stages/context.h"
#include "stages/stage.h"
#include "units/unit.h"

DEFINE_CLASS(LootChanceTable)
DEFINE_CLASS(LootLevelMatrixTable)
DEFINE_CLASS(LootRankMatrixTable)

void LootChanceReference::SubInitializeData(const InstanceScheme& row)
{
    stage = {row["stage_from"], row["stage_to"]};
    // The dice are built once per row here, and ToLoot copies them for each throw.
    table = Dice<LootType>(OrderedMap<LootType, float>{{LootType::Empty, row["chance_empty"]},
                                                       {LootType::ChestNormal, row["chance_chest_normal"]},
                                                       {LootType::ChestMagic, row["chance_chest_magic"]},
                                                       {LootType::ChestRare, row["chance_chest_rare"]},
                                                       {LootType::ChestEpic, row["chance_chest_epic"]},
                                                       {LootType::ChestLegendary, row["chance_chest_legendary"]},
                                                       {LootType::Gold, row["chance_gold"]},
                                                       {LootType::Gem, row["chance_gem"]}});
    gold = {row["amount_gold_min"], row["amount_gold_max"]};
    gem = {row["amount_gem_min"], row["amount_gem_max"]};
    // The column `hook` only makes the name of the row unique.
    MID = FormatText("{0}_{1}_{2}_{3}_{4}", context, row["hook"].text, quality, stage.from, stage.to);
}

LootChanceReference* LootChanceTable::Find(ContextName context, StageQuality quality, int stageIndex)
{
    // Game mode, quality and stage range must all fit.
    return i->FindReference([&](const LootChanceReference& row) {
        return row.context == context && row.quality == quality && row.stage.Covers(stageIndex);
    });
}

// --- bonuses by level and by rank

template <class Rows>
static OrderedMap<LootType, int> Sums(const Rows& rows)
{
    // A type starts at 0 when its first row is met, so rows of 2 and 3 for gold give 5. Types
    // without a row don't appear in the result.
    OrderedMap<LootType, int> sums;
    for (const auto* row : rows) sums[row->key] += row->value;
    return sums;
}

template <class Rows>
static float Product(const Rows& rows, LootType type)
{
    // Starts at 1, so a type without rows keeps a neutral factor; rows of 2 and 3 give 6.
    float product = 1;
    for (const auto* row : rows)
        if (row->key == type) product *= static_cast<float>(row->value);
    return product;
}

static auto RowsFor(int level)
{
    // Rows cover ranges of levels, so several can apply to one level, even for the same type; the
    // callers combine them.
    return LootLevelMatrixTable::i->FindReferences([level](const auto& row) { return row.level.Covers(level); });
}

static auto RowsFor(UnitRankName rank)
{
    return LootRankMatrixTable::i->FindReferences([rank](const auto& row) { return row.rank == rank; });
}

OrderedMap<LootType, int> LootLevelMatrixTable::ToLootLevelTable(int level)
{
    return Sums(RowsFor(level));
}

float LootLevelMatrixTable::ToLootLevelFactor(LootType type, int level)
{
    return Product(RowsFor(level), type);
}

OrderedMap<LootType, int> LootRankMatrixTable::ToLootRankTable(UnitRankName rank)
{
    return Sums(RowsFor(rank));
}

float LootRankMatrixTable::ToLootRankFactor(LootType type, UnitRankName rank)
{
    return Product(RowsFor(rank), type);
}

void AccountExtension::ToLoot(const Unit& unit, const Stage& stage)
{
    const ContextName context = stage.context->stageModel();
    const LootChanceReference* row = LootChanceTable::Find(context, stage.quality(), stage.idx);
    // A stage without a row drops nothing.
    if (!row) return;
    // A copy, because the adjustments below hold for this unit only and would otherwise build up
    // in the table.
    Dice<LootType> dice = row->table;
    dice.Adjust({LootLevelMatrixTable::ToLootLevelTable(unit.level()),
                 LootRankMatrixTable::ToLootRankTable(unit.attribute.rank())});
    // The account's luck applies to the four better kinds of chest; normal chests, gold, gems and
    // the empty result don't get this factor.
    const float luck = Account::i->ChestChance().value();
    for (const LootType chest :
         {LootType::ChestLegendary, LootType::ChestEpic, LootType::ChestRare, LootType::ChestMagic})
        dice.AdjustFactor(chest, luck);

    const LootType drawn = dice.Throw();
    const Vector3 position = unit.position();
    if (drawn == LootType::Gold) {
        // The fraction is cut off, not rounded: 25 gold with a factor of 1.5 is 37.5 and drops 37.
        // Gems get no such factor.
        const float amount = static_cast<float>(row->gold.value()) * Account::i->GoldFactor().value();
        Asset::Loot(Asset::gold, "Loot_Gold", static_cast<int>(amount), position);
    } else if (drawn == LootType::Gem) {
        Asset::Loot(Asset::gems, "Loot_Gem", row->gem.value(), position);
    } else if (drawn != LootType::Empty) {
        // The cast needs each chest's value in LootType to equal that of its Rarity, so a change
        // to one enum must be matched in the other. With a full bag, Chest::Loot shows the chest
        // but adds none.
        Chest::Loot(context, static_cast<Rarity>(drawn), position);
    }
}
