// One saved entry of the player's journal.
#pragma once

#include "core/format.h"
#include "data/instance_data.h"

class LogReference;

class LogSnapshot : public InstanceSnapshot {
public:
    std::string model; // kind of entry
    std::string guid;

    LogSnapshot() = default;
    explicit LogSnapshot(const LogReference& reference); // for a new entry
    FIELDS(_SID, MID, model, guid, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return FormatText("{0}_{1}_{2}", timestamp_created, model, guid); }
};
