// What the altar asks for of the player's own heroes.
#pragma once

#include "data/selected_requirement.h"
#include "units/unit.h"

#include <string>
#include <vector>

// Of heroes: turrets never serve.
class UnitRequirement : public SelectedRequirement<Unit> {
public:
    UnitRequirement() = default;
    UnitRequirement(UnitForceName force, std::string model, int star, int count);
    using SelectedRequirement::IsConsumable;

    UnitForceName force = UnitForceName::None; // All: any
    std::string model;                         // empty: any
    int star = 0;
    bool isConsumable = false; // as UnitRecipe::CheckReady has found

    Context context() const override { return Context::Unit; }
    bool Fits(const Unit& unit) const override;
    bool IsConsumable(const Unit& unit) const override;
    // The player has enough heroes who may serve beside those already taken. It takes them, too.
    bool IsConsumable(std::vector<const Unit*>& taken) const;
};
