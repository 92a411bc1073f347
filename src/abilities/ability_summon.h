// Whom abilities summon.
#pragma once

#include "core/ability_enums.h"
#include "core/unit_enums.h"
#include "data/tables.h"

class UnitReference;

class AbilitySummonReference : public InstanceReference {
public:
    std::string model;
    SummonPosition summonPosition = SummonPosition::None;
    float summonDuration = 0; // seconds that each of them stays
    int summonAmount = 0;     // for each cast
    std::string unitModel;
    int unitStar = 0;
    UnitRankName unitRank = UnitRankName::None;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
    // None when no unit has this model, star and rank.
    UnitReference* GetSummonUnitReference() const;
};

class AbilitySummonTable : public ReferenceDatabase<AbilitySummonTable, AbilitySummonReference> {
    CLASS(AbilitySummonTable, Database)
    // None when there is no such row, and for "None" and its like.
    static AbilitySummonReference* Find(const std::string& model);
};
