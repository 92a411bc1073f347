// The saved state of one item set: how many of its items the player has found. The counters of forged, composed and
// salvaged items always stay 0.
#pragma once

#include "data/instance_data.h"

#include <cstdint>

class ItemSetSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    std::int64_t weaponFound = 0, weaponForged = 0, weaponComposed = 0, weaponSalvaged = 0;
    std::int64_t subweaponFound = 0, subweaponForged = 0, subweaponComposed = 0, subweaponSalvaged = 0;
    std::int64_t helmetFound = 0, helmetForged = 0, helmetComposed = 0, helmetSalvaged = 0;
    std::int64_t armorFound = 0, armorForged = 0, armorComposed = 0, armorSalvaged = 0;
    std::int64_t accessoryFound = 0, accessoryForged = 0, accessoryComposed = 0, accessorySalvaged = 0;

    FIELDS(_SID, MID, model, weaponFound, weaponForged, weaponComposed, weaponSalvaged, subweaponFound, subweaponForged,
           subweaponComposed, subweaponSalvaged, helmetFound, helmetForged, helmetComposed, helmetSalvaged, armorFound,
           armorForged, armorComposed, armorSalvaged, accessoryFound, accessoryForged, accessoryComposed,
           accessorySalvaged, is_new, timestamp_created, timestamp_modified)
};
