// The particles of abilities: on the caster, at the point where an ability lands, and on whom it hits.
#pragma once

#include "common/fx_attachment.h"
#include "data/tables.h"

struct AbilityFxData {
    FXAttachment casting; // while the caster winds up
    FXSequence caster;    // start: as the ability leaves; hit: with it; abshit: when it struck its main target
    FXSequence position;  // on the ground; a projectile ends there
    FXSequence target;    // abshit: only on the main target and the first of the splash
    std::vector<std::string> cache; // others that the ability brings along, to be pooled with its own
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
