// The effects of fighting with units of one force. No rule gives them to anybody yet.
#pragma once

#include "units/unit_effect.h"

class ForceBuffScheme : public ModelScheme {
public:
    std::string effect;

    FIELDS(model, effect)
};

class ForceBuffReference : public InstanceReference {
public:
    std::string model, _effect;

    void SubInitializeData(const ForceBuffScheme& scheme);
    // None when there is no such effect.
    UnitEffectReference* effect() const { return UnitEffectTable::Find(_effect); }
};

class ForceBuffTable : public ReferenceDatabase<ForceBuffTable, ForceBuffScheme, ForceBuffReference> {
    CLASS(ForceBuffTable, Database)
};
