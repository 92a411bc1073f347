// The saved state of one relic.
#pragma once

#include "data/instance_data.h"

class RelicReference;

class RelicSnapshot : public InstanceSnapshot {
public:
    std::string model;
    int level = 0;

    RelicSnapshot() = default;
    explicit RelicSnapshot(const RelicReference& reference);

    FIELDS(_SID, MID, model, level, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return model; }
};
