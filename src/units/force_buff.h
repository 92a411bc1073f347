// The effects of fighting with units of one force. No rule gives them to anybody yet.
#pragma once

#include "units/unit_effect.h"

class ForceBuffReference : public InstanceReference {
public:
    std::string model, _effect;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
    // None when there is no such effect.
    UnitEffectReference* effect() const { return UnitEffectTable::Find(_effect); }
};

class ForceBuffTable : public ReferenceDatabase<ForceBuffTable, ForceBuffReference> {
    CLASS(ForceBuffTable, Database)
};
