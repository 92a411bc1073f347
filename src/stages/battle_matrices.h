// What tunes battles from outside: the levels of foes by difficulty, and who hits whom harder.
#pragma once

#include "core/unit_enums.h"
#include "data/tables.h"
#include "units/search_attribute.h"

#include <span>

class DifficultyMatrixReference : public InstanceReference {
public:
    int difficulty = 0; // the number that stages name
    int enemyFactionLevel = 0;
    OrderedMap<UnitRankName, int> enemyRankLevelTable; // of the four ranks that foes have

    FIELDS(difficulty)
    void SubInitializeData(const InstanceScheme& row) override;
    // Of a rank that the table doesn't have: that of regular foes.
    int ToEnemyLevel(UnitRankName rank) const;
};

class DifficultyMatrixTable : public ReferenceDatabase<DifficultyMatrixTable, DifficultyMatrixReference> {
    CLASS(DifficultyMatrixTable, Database)
    // None when there is no such difficulty.
    static DifficultyMatrixReference* Find(int difficulty);
};

class DamageMatrixReference : public InstanceReference {
public:
    SearchAttribute caster = SearchAttribute::None, target = SearchAttribute::None;
    float deal = 0, heal = 0; // factors that are added for damage and for healing

    FIELDS(caster, target, deal, heal)
    void SubInitializeData(const InstanceScheme&) override { MID = FormatText("{0}_{1}", caster, target); }
};

class DamageMatrixTable : public ReferenceDatabase<DamageMatrixTable, DamageMatrixReference> {
    CLASS(DamageMatrixTable, Database)
    using Tags = std::span<const SearchAttribute>;

    Routine LoadReferenceList() override;

    // Of one pair of tags; 0 without a row.
    static float Factor(SearchAttribute caster, SearchAttribute target, bool isHeal);
    // Of two units: the sum over all pairs of their tags.
    static float Factor(Tags caster, Tags target, bool isHeal);

private:
    struct Factors {
        float deal = 0, heal = 0;
    };
    void Fill();

    // By both tags; filled when first asked. The sums of units aren't kept: their tags may change.
    std::vector<Factors> matrix;
};
