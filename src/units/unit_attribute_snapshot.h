// What is saved of one value of one scale, such as Orc or Boss. All twelve scales save the same record. It has room for
// the kills that the player has made of them, which nobody counts yet.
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
