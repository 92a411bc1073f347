#include "units/unit_requirement.h"

#include "core/strings.h"

UnitRequirement::UnitRequirement(UnitForceName force, std::string model, int star, int count)
    : force(force), model(std::move(model)), star(star)
{
    this->count = count;
}

bool UnitRequirement::IsConsumable(const Unit& unit) const
{
    return !unit.isSoftLocked() && Fits(unit);
}

bool UnitRequirement::Fits(const Unit& unit) const
{
    return unit.attribute.category() == UnitCategoryName::Combatant &&
           (force == UnitForceName::All || unit.attribute.force() == force) &&
           (StringValidationExtension::IsNotValid(model) || unit.model() == model) && unit.star() == star;
}
