// The saved state of one faction, with its equipment decks.
#pragma once

#include "data/instance_data.h"

#include <cstdint>
#include <vector>

class UnitFactionReference;

struct UnitFactionEquipDeckData {
    std::vector<std::string> slot = std::vector<std::string>(6); // SIDs of the items

    FIELDS(slot)
};

class UnitFactionSnapshot : public ModelSnapshot {
public:
    std::vector<UnitFactionEquipDeckData> equip;
    int deckIndex = 0;
    std::uint64_t count_kill = 0;

    UnitFactionSnapshot() = default;
    explicit UnitFactionSnapshot(const UnitFactionReference& reference);

    FIELDS(model, equip, deckIndex, count_kill, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
