// Force buffs: effects for a deck whose units have the same force, such as Horde. Nothing applies them yet.
#pragma once

#include "units/unit_effect.h"

class ForceBuffReference : public InstanceReference {
public:
    std::string model, _effect;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
    // Returns `nullptr` if there is no such effect.
    UnitEffectReference* effect() const { return UnitEffectTable::Find(_effect); }
};

class ForceBuffTable : public ReferenceDatabase<ForceBuffTable, ForceBuffReference> {
    CLASS(ForceBuffTable, Database)
};
