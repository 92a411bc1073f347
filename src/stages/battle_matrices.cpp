/*
 * Turns balancing rows into lookups: an enemy's level from a difficulty and a rank, and a damage
 * or healing bonus from the tags of two sides. The bonuses go into a flat square matrix that is
 * built on the first query and emptied when a load starts. After that, the bonus of a pair is a
 * plain array access, and the bonus between two units is a sum of those.
 */
#include "stages/battle_matrices.h"

DEFINE_CLASS(DifficultyMatrixTable)
DEFINE_CLASS(DamageMatrixTable)

void DifficultyMatrixReference::SubInitializeData(const InstanceScheme& row)
{
    enemyFactionLevel = row["enemy_faction_level"];
    enemyRankLevelTable = {{UnitRankName::Regular, row["enemy_rank_regular_level"]},
                           {UnitRankName::Elite, row["enemy_rank_elite_level"]},
                           {UnitRankName::Champion, row["enemy_rank_champion_level"]},
                           {UnitRankName::Boss, row["enemy_rank_boss_level"]}};
    MID = ToText(difficulty);
}

int DifficultyMatrixReference::ToEnemyLevel(UnitRankName rank) const
{
    const int* level = enemyRankLevelTable.Find(rank);
    // The second lookup needs no check because SubInitializeData() puts Regular into the table for
    // each row.
    return level ? *level : *enemyRankLevelTable.Find(UnitRankName::Regular);
}

DifficultyMatrixReference* DifficultyMatrixTable::Find(int difficulty)
{
    return i->FindReference([&](const DifficultyMatrixReference& row) { return row.difficulty == difficulty; });
}

static constexpr std::size_t TAG_COUNT = EnumList<SearchAttribute>().size();

// Row-major index: with a TAG_COUNT of 10, caster 2 and target 3 give 23. Both values must be
// below TAG_COUNT, or the index would hit another pair or leave the matrix.
static std::size_t Place(SearchAttribute caster, SearchAttribute target)
{
    return static_cast<std::size_t>(caster) * TAG_COUNT + static_cast<std::size_t>(target);
}

Coroutine DamageMatrixTable::LoadReferenceList()
{
    // An empty matrix means "not filled yet", so the next Factor() builds it from the loaded rows
    // instead of keeping old bonuses.
    matrix.clear();
    return ReferenceDatabase::LoadReferenceList();
}

void DamageMatrixTable::Fill()
{
    // The matrix is empty here, so resizing sets each bonus to 0, which is what pairs without a
    // row keep.
    matrix.resize(TAG_COUNT * TAG_COUNT);
    const std::vector<DamageMatrixReference*>& rows = referenceList();
    // Goes backwards so that the first of several rows for a pair wins. Skips rows whose tag is an unknown number.
    for (auto row = rows.rbegin(); row != rows.rend(); ++row)
        if (!EnumName((*row)->caster).empty() && !EnumName((*row)->target).empty())
            matrix[Place((*row)->caster, (*row)->target)] = {(*row)->deal, (*row)->heal};
}

float DamageMatrixTable::Factor(SearchAttribute caster, SearchAttribute target, bool isHeal)
{
    if (i->matrix.empty()) i->Fill();
    const Factors& factors = i->matrix[Place(caster, target)];
    return isHeal ? factors.heal : factors.deal;
}

float DamageMatrixTable::Factor(Tags caster, Tags target, bool isHeal)
{
    // Bonuses add up and don't multiply: pairs with 0.2 and 0.1 give 0.3. Without tags on either
    // side the sum is 0.
    float sum = 0;
    for (const SearchAttribute from : caster)
        for (const SearchAttribute to : target) sum += Factor(from, to, isHeal);
    return sum;
}
