// An heirloom of the city that the player levels. No screen shows it yet, and no rule gives its effect.
#pragma once

#include "data/tables.h"
#include "units/relic_snapshot.h"

class RelicTable;

class RelicReference : public InstanceReference {
public:
    std::string model, icon;
    std::string option; // the effect that it gives

    FIELDS(model, icon, option)
};

class Relic : public ReservedInstance<RelicSnapshot, RelicReference, RelicTable> {
public:
    using ReservedInstance::ReservedInstance;

    int level() const { return snapshot->level; }
    // Whoever changes it calls SetDirty.
    void SetLevel(int value) { snapshot->level = value; }
};

class RelicTable : public ReservedDatabase<RelicTable, Relic, RelicSnapshot, RelicReference> {
    CLASS(RelicTable, Database)
};
