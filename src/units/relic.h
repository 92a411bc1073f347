// An heirloom of the city that the player levels. No screen shows it yet, and no rule gives its effect.
#pragma once

#include "data/tables.h"
#include "units/relic_snapshot.h"

class RelicTable;

class RelicScheme : public ModelScheme {
public:
    std::string icon, option;

    FIELDS(model, icon, option)
};

class RelicReference : public InstanceReference {
public:
    std::string model, icon;
    std::string option; // the effect that it gives

    void SubInitializeData(const RelicScheme& scheme);
};

class Relic : public ReservedInstance<RelicSnapshot, RelicReference, RelicTable> {
public:
    using ReservedInstance::ReservedInstance;

    int level() const { return snapshot->level; }
    // Whoever changes it calls SetDirty.
    void SetLevel(int value) { snapshot->level = value; }
};

class RelicTable : public ReservedDatabase<RelicTable, Relic, RelicSnapshot, RelicScheme, RelicReference> {
    CLASS(RelicTable, Database)
};
