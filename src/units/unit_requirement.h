// One requirement of an altar recipe: a number of heroes of a certain force, model and number of stars.
#pragma once

#include "data/selected_requirement.h"
#include "units/unit.h"

#include <string>
#include <vector>

// Only heroes can meet a requirement, not turrets.
class UnitRequirement : public SelectedRequirement<Unit> {
public:
    UnitRequirement() = default;
    UnitRequirement(UnitForceName force, std::string model, int star, int count);
    using SelectedRequirement::IsConsumable;

    UnitForceName force = UnitForceName::None; // `All` accepts every force
    std::string model;                         // empty accepts every model
    int star = 0;
    bool isConsumable = false; // result of the latest UnitRecipe::CheckReady()

    Context context() const override { return Context::Unit; }
    bool Fits(const Unit& unit) const override;
    bool IsConsumable(const Unit& unit) const override;
    // Returns whether the player has `count` suitable heroes that aren't in `taken` yet. Adds the heroes that it finds
    // to `taken`, so that the next requirement can't count them again.
    bool IsConsumable(std::vector<const Unit*>& taken) const;
};
