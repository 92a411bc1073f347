#include "abilities/ability_summon.h"

#include "units/unit_table.h"

DEFINE_CLASS(AbilitySummonTable)

void AbilitySummonReference::SubInitializeData(const AbilitySummonScheme& scheme)
{
    model = scheme.model;
    summonPosition = scheme.summon_position;
    summonDuration = scheme.summon_duration;
    summonAmount = scheme.summon_amount;
    unitModel = scheme.unit_model;
    unitStar = scheme.unit_star;
    unitRank = scheme.unit_rank;
}

UnitReference* AbilitySummonReference::GetSummonUnitReference() const
{
    return UnitTable::i->FindReference([&](const UnitReference& unit) {
        return unit.star == unitStar && unit.attribute.rank() == unitRank && unit.model == unitModel;
    });
}

AbilitySummonReference* AbilitySummonTable::Find(const std::string& model)
{
    return StringValidationExtension::IsValid(model) ? ReferenceDatabase::Find(model) : nullptr;
}
