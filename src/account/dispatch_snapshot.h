// The saved state of one dispatch: a mission on which the player sends units.
#pragma once

#include "core/format.h"
#include "data/instance_data.h"

class DispatchReference;

class DispatchSnapshot : public InstanceSnapshot {
public:
    std::string model;
    int idx = 0;
    std::string dispatch_time;

    DispatchSnapshot() = default;
    explicit DispatchSnapshot(const DispatchReference& reference);
    FIELDS(model, idx, dispatch_time, MID, _SID, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return FormatText("{0}_{1}", model, idx); }
};
