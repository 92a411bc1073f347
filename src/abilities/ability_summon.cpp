/*
 * Fills a summon definition from its table row and finds the unit it names, searching the unit
 * table anew on each call, so no pointer is kept here.
 */
#include "abilities/ability_summon.h"

#include "units/unit_table.h"

DEFINE_CLASS(AbilitySummonTable)

void AbilitySummonReference::SubInitializeData(const InstanceScheme& row)
{
    summonPosition = row["summon_position"];
    summonDuration = row["summon_duration"];
    summonAmount = row["summon_amount"];
    unitModel = row["unit_model"];
    unitStar = row["unit_star"];
    unitRank = row["unit_rank"];
}

UnitReference* AbilitySummonReference::GetSummonUnitReference() const
{
    return UnitTable::i->FindReference([&](const UnitReference& unit) {
        // The model alone isn't enough: star and rank must match exactly, too.
        return unit.star == unitStar && unit.attribute.rank() == unitRank && unit.model == unitModel;
    });
}

AbilitySummonReference* AbilitySummonTable::Find(const std::string& model)
{
    return StringValidationExtension::IsValid(model) ? ReferenceDatabase::Find(model) : nullptr;
}
