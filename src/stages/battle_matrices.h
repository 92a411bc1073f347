// Balancing tables for battles: enemy levels by difficulty, and damage bonuses by the tags of caster and target.
#pragma once

#include "core/unit_enums.h"
#include "data/tables.h"
#include "units/search_attribute.h"

#include <span>

class DifficultyMatrixReference : public InstanceReference {
public:
    int difficulty = 0; // StageReference::difficulty refers to it
    int enemyFactionLevel = 0;
    OrderedMap<UnitRankName, int> enemyRankLevelTable; // has Regular, Elite, Champion and Boss

    FIELDS(difficulty)
    void SubInitializeData(const InstanceScheme& row) override;
    // Returns the level of enemies of this rank. For a rank without a level, returns that of Regular.
    int ToEnemyLevel(UnitRankName rank) const;
};

class DifficultyMatrixTable : public ReferenceDatabase<DifficultyMatrixTable, DifficultyMatrixReference> {
    CLASS(DifficultyMatrixTable, Database)
    // Returns `nullptr` if there is no such difficulty.
    static DifficultyMatrixReference* Find(int difficulty);
};

class DamageMatrixReference : public InstanceReference {
public:
    SearchAttribute caster = SearchAttribute::None, target = SearchAttribute::None;
    float deal = 0, heal = 0; // bonuses to damage and healing: 0.2 adds 20 %

    FIELDS(caster, target, deal, heal)
    void SubInitializeData(const InstanceScheme&) override { MID = FormatText("{0}_{1}", caster, target); }
};

class DamageMatrixTable : public ReferenceDatabase<DamageMatrixTable, DamageMatrixReference> {
    CLASS(DamageMatrixTable, Database)
    using Tags = std::span<const SearchAttribute>;

    Coroutine LoadReferenceList() override;

    // Returns the bonus for one pair of tags, 0 if the pair has no row.
    static float Factor(SearchAttribute caster, SearchAttribute target, bool isHeal);
    // Returns the bonus between two units: the sum over all pairs of their tags.
    static float Factor(Tags caster, Tags target, bool isHeal);

private:
    struct Factors {
        float deal = 0, heal = 0;
    };
    void Fill();

    // The bonuses of all pairs of tags, filled on first use. The sums for pairs of units aren't cached, because a
    // unit's tags may change.
    std::vector<Factors> matrix;
};
