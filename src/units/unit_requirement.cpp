/*
 * Decides which heroes meet a requirement and whether the player has enough of them. Fits()
 * compares a hero's properties, IsConsumable() also refuses soft-locked heroes, and the overload
 * with `taken` searches the unit table with that check.
 */
#include "units/unit_requirement.h"

#include "core/strings.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

#include <algorithm>

UnitRequirement::UnitRequirement(UnitForceName force, std::string model, int star, int count)
    : force(force), model(std::move(model)), star(star)
{
    this->count = count;
}

bool UnitRequirement::IsConsumable(const Unit& unit) const
{
    return !unit.isSoftLocked() && Fits(unit);
}

// Takes the first suitable heroes, even if a later requirement could be met only by them.
bool UnitRequirement::IsConsumable(std::vector<const Unit*>& taken) const
{
    const auto canServe = [&](const Unit& unit) {
        return UnitExtension::IsInRoster(unit) && IsConsumable(unit) && std::ranges::find(taken, &unit) == taken.end();
    };
    // A count of 0 is met without any hero. If 2 are needed and only 1 is found, the result is
    // false, but that hero stays in `taken`.
    for (int n = 0; n < count; ++n) {
        const Unit* unit = UnitTable::i->FindInstance(canServe);
        if (!unit) return false;
        taken.push_back(unit);
    }
    return true;
}

bool UnitRequirement::Fits(const Unit& unit) const
{
    // The stars must match exactly: a hero with 5 doesn't meet a requirement for 4.
    return unit.attribute.category() == UnitCategoryName::Combatant &&
           (force == UnitForceName::All || unit.attribute.force() == force) &&
           (StringValidationExtension::IsNotValid(model) || unit.model() == model) && unit.star() == star;
}
