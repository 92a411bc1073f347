// Relics: heirlooms with an effect and a level. Nothing uses them yet: every player has each relic at level 0, but no
// rule applies its effect, and no screen shows it.
#pragma once

#include "data/tables.h"
#include "units/relic_snapshot.h"

class RelicTable;

class RelicReference : public InstanceReference {
public:
    std::string model, icon;
    std::string option; // the relic's effect: the model of a UnitEffectReference

    FIELDS(model, icon, option)
};

class Relic : public ReservedInstance<RelicSnapshot, RelicReference, RelicTable> {
public:
    using ReservedInstance::ReservedInstance;

    int level() const { return snapshot->level; }
    // Doesn't save the change: call SetDirty() afterwards.
    void SetLevel(int value) { snapshot->level = value; }
};

class RelicTable : public ReservedDatabase<RelicTable, Relic, RelicSnapshot, RelicReference> {
    CLASS(RelicTable, Database)
};
