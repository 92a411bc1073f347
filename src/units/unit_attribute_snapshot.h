// The saved record of one value of an attribute, such as Orc or Boss. It is meant to count how many units of that kind
// the player has defeated, but nothing counts them yet.
#pragma once

#include "data/instance_data.h"

#include <cstdint>

class UnitAttributeSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    std::uint64_t count_kill = 0;

    FIELDS(_SID, MID, model, count_kill, is_new, timestamp_created, timestamp_modified)
};

using UnitAttackTypeSnapshot = UnitAttributeSnapshot;
using UnitCategorySnapshot = UnitAttributeSnapshot;
using UnitForceSnapshot = UnitAttributeSnapshot;
using UnitFormSnapshot = UnitAttributeSnapshot;
using UnitMoveTypeSnapshot = UnitAttributeSnapshot;
using UnitRaceSnapshot = UnitAttributeSnapshot;
using UnitRankSnapshot = UnitAttributeSnapshot;
using UnitRaritySnapshot = UnitAttributeSnapshot;
using UnitRelationSnapshot = UnitAttributeSnapshot;
using UnitRoleSnapshot = UnitAttributeSnapshot;
using UnitSizeSnapshot = UnitAttributeSnapshot;
using UnitSpeedSnapshot = UnitAttributeSnapshot;
