// The particles of abilities: on the caster, at the point where the ability lands, and on the units that it hits.
#pragma once

#include "common/fx_attachment.h"
#include "data/tables.h"

struct AbilityFxData {
    FXAttachment casting; // on a skill's caster, just before the cast
    FXSequence caster;    // start: when the ability is cast; hit: when it lands; abshit: when it hits its main target
    FXSequence position;  // on the ground; end: where a projectile ends
    FXSequence target;    // hit: on each unit hit; abshit: on the main target and only one other unit
    std::vector<std::string> cache; // further particles to pool for the ability
};

class AbilityFxReference : public InstanceReference {
public:
    std::string model;
    AbilityFxData data;

    void SubInitializeData(const InstanceScheme& row) override;
};

class AbilityFxTable : public ReferenceDatabase<AbilityFxTable, AbilityFxReference> {
    CLASS(AbilityFxTable, Database)
    bool canInherit() const override { return true; }
};
