// The saved state of one way to roll an item anew.
#pragma once

#include "data/instance_data.h"

class ItemRediceReference;

class ItemRediceSnapshot : public InstanceSnapshot {
public:
    std::string model;

    ItemRediceSnapshot() = default;
    explicit ItemRediceSnapshot(const ItemRediceReference& reference);

    FIELDS(model, MID, _SID, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return model; }
};
