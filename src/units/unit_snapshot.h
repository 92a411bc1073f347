// The saved state of one unit.
#pragma once

#include "core/format.h"
#include "core/unit_enums.h"
#include "data/instance_data.h"

#include <vector>

class UnitReference;

class UnitSnapshot : public InstanceSnapshot {
public:
    std::string model; // with `star` it selects the definition
    std::string guid;
    bool is_locked = false;
    int star = 0, grade = 0, level = 1;
    std::vector<std::string> equip; // unused: the faction's equipment decks have the items
    bool is_writable = false;       // only units in the player's roster are saved
    UnitFactionName faction_name = UnitFactionName::None;

    UnitSnapshot() = default;
    explicit UnitSnapshot(const UnitReference& reference); // for a new unit; sets `is_writable`

    FIELDS(model, guid, is_locked, star, grade, level, equip, is_writable, faction_name, MID, _SID, is_new,
           timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return FormatText("{0}_{1}", model, guid); }
};
