// What the altar asks for of the player's own heroes.
#pragma once

#include "data/selected_requirement.h"
#include "units/unit.h"

#include <string>

// Of heroes: turrets never serve.
class UnitRequirement : public SelectedRequirement<Unit> {
public:
    UnitRequirement() = default;
    UnitRequirement(UnitForceName force, std::string model, int star, int count);
    using SelectedRequirement::IsConsumable;

    UnitForceName force = UnitForceName::None; // All: any
    std::string model;                         // empty: any
    int star = 0;

    Context context() const override { return Context::Unit; }
    bool Fits(const Unit& unit) const override;
    bool IsConsumable(const Unit& unit) const override;
};
