// Items that a recipe uses up, and that the player has to choose. No recipe of the forge has such a requirement yet.
#pragma once

#include "data/selected_requirement.h"
#include "items/item.h"

#include <string>

class ItemRequirement : public SelectedRequirement<Item> {
public:
    ItemRequirement(ItemCategory category, UnitAttackTypeName type, std::string model, int star, int count);
    using SelectedRequirement::IsConsumable;

    ItemCategory category;
    UnitAttackTypeName type;
    std::string model;
    int star;

    Context context() const override { return Context::Item; }
    bool Fits(const Item& item) const override;
    bool IsConsumable(const Item& item) const override;
};
