// The kills that the player has made by one value of one scale: so many Orcs, so many Bosses. All
// twelve scales save the same record.
#pragma once

#include "data/instance_data.h"
#include "platform/fields.h"

#include <cstdint>

class UnitAttributeSnapshot : public InstanceSnapshot {
public:
    std::string model; // the value's name
    std::uint64_t count_kill = 0;

    UnitAttributeSnapshot() = default;
    explicit UnitAttributeSnapshot(const InstanceReference& reference)
        : InstanceSnapshot(reference), model(reference.MID)
    {}

    FIELDS(_SID, MID, model, count_kill, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return model; }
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
