// What abilities summon: which unit, how many, where, and for how long.
#pragma once

#include "core/ability_enums.h"
#include "core/unit_enums.h"
#include "data/tables.h"

class UnitReference;

class AbilitySummonReference : public InstanceReference {
public:
    std::string model;
    SummonPosition summonPosition = SummonPosition::None;
    float summonDuration = 0; // seconds that each unit stays
    int summonAmount = 0;     // units per cast
    std::string unitModel;
    int unitStar = 0;
    UnitRankName unitRank = UnitRankName::None;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
    // Returns `nullptr` if no unit has this model, star and rank.
    UnitReference* GetSummonUnitReference() const;
};

class AbilitySummonTable : public ReferenceDatabase<AbilitySummonTable, AbilitySummonReference> {
    CLASS(AbilitySummonTable, Database)
    // Returns `nullptr` if there is no such row, or if `model` is empty, "None" or "All".
    static AbilitySummonReference* Find(const std::string& model);
};
