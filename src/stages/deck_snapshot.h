// The saved state of one deck: which units stand in its slots.
#pragma once

#include "core/format.h"
#include "core/stage_enums.h"
#include "core/unit_enums.h"
#include "data/instance_data.h"

#include <vector>

class DeckSnapshot : public InstanceSnapshot {
public:
    using InstanceSnapshot::InstanceSnapshot;

    UnitFactionName faction = UnitFactionName::None;
    ContextName context = ContextName::None;
    UnitCategoryName category = UnitCategoryName::None;
    int idx = 0;
    std::vector<std::string> slot; // SIDs of units, "None" for an empty slot
    bool is_enable = false;

    FIELDS(_SID, MID, faction, context, category, idx, slot, is_enable, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override
    {
        return FormatText("{0}_{1}_{2}_{3}-{4}", faction, context, category, idx, timestamp_created);
    }
};
