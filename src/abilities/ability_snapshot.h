// The link between a live ability and its caster. It is built like a saved state, but never saved.
#pragma once

#include "core/ability_enums.h"
#include "core/format.h"
#include "data/instance_data.h"

class AbilityReference;

class AbilitySnapshot : public InstanceSnapshot {
public:
    std::string model;
    std::string casterSID;
    AbilityType type = AbilityType::None; // the slot it fills in its caster

    AbilitySnapshot() = default;
    AbilitySnapshot(const AbilityReference& reference, std::string casterSID, AbilityType type);

    FIELDS(_SID, MID, model, casterSID, type, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return FormatText("{0}_{1}", model, casterSID); }
};
