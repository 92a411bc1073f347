/*
 * Decides which items can pay a requirement: Fits() compares the item's properties, and
 * IsConsumable() also refuses locked or worn items.
 */
#include "items/item_requirement.h"

#include "core/strings.h"

ItemRequirement::ItemRequirement(ItemCategory category, UnitAttackTypeName type, std::string model, int star, int count)
    : category(category), type(type), model(std::move(model)), star(star)
{
    this->count = count;
}

bool ItemRequirement::IsConsumable(const Item& item) const
{
    return !item.isLocked() && !item.isEquiped() && Fits(item);
}

bool ItemRequirement::Fits(const Item& item) const
{
    // The star must match exactly: a 3-star item doesn't fit a 2-star requirement.
    return (category == ItemCategory::All || item.category() == category) &&
           (type == UnitAttackTypeName::All || item.type() == type) &&
           (StringValidationExtension::IsNotValid(model) || item.model() == model) && item.star() == star;
}
