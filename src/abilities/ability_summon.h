// Whom abilities summon.
#pragma once

#include "core/ability_enums.h"
#include "core/unit_enums.h"
#include "data/tables.h"

class UnitReference;

class AbilitySummonScheme : public ModelScheme {
public:
    SummonPosition summon_position = SummonPosition::None;
    float summon_duration = 0;
    int summon_amount = 0;
    std::string unit_model;
    int unit_star = 0;
    UnitRankName unit_rank = UnitRankName::None;

    FIELDS(model, summon_position, summon_duration, summon_amount, unit_model, unit_star, unit_rank)
};

class AbilitySummonReference : public InstanceReference {
public:
    std::string model;
    SummonPosition summonPosition = SummonPosition::None;
    float summonDuration = 0; // seconds that each of them stays
    int summonAmount = 0;     // for each cast
    std::string unitModel;
    int unitStar = 0;
    UnitRankName unitRank = UnitRankName::None;

    void SubInitializeData(const AbilitySummonScheme& scheme);
    // None when no unit has this model, star and rank.
    UnitReference* GetSummonUnitReference() const;
};

class AbilitySummonTable : public ReferenceDatabase<AbilitySummonTable, AbilitySummonScheme, AbilitySummonReference> {
    CLASS(AbilitySummonTable, Database)
    // None when there is no such row, and for "None" and its like.
    static AbilitySummonReference* Find(const std::string& model);
};
