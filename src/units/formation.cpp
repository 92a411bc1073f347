#include "units/formation.h"

DEFINE_CLASS(FormationTable)

void FormationReference::SubInitializeData(const FormationScheme& scheme)
{
    model = scheme.model;
    icon = scheme.icon;
    prefab = scheme.prefab;
    bonus = {UnitEffectExtension::ToUnitEffectModel(scheme.option_all),
             UnitEffectExtension::ToUnitEffectModel(scheme.option_front),
             UnitEffectExtension::ToUnitEffectModel(scheme.option_rear)};
}
