/*
 * Turns a formation's three option columns into effects for all, front and rear units.
 */
#include "units/formation.h"

DEFINE_CLASS(FormationTable)

void FormationReference::SubInitializeData(const InstanceScheme& row)
{
    bonus = {UnitEffectExtension::ToUnitEffectModel(row["option_all"]),
             UnitEffectExtension::ToUnitEffectModel(row["option_front"]),
             UnitEffectExtension::ToUnitEffectModel(row["option_rear"])};
}
