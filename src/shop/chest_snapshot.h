// The saved state of one chest.
#pragma once

#include "account/chest_content.h"
#include "core/format.h"
#include "data/instance_data.h"

// Declared only, since chest.h includes this header and the constructor needs just a reference.
class ChestReference;

class ChestSnapshot : public InstanceSnapshot {
public:
    std::string model;
    std::string guid;
    bool is_purchased = false;
    ChestContent content;

    ChestSnapshot() = default;
    ChestSnapshot(const ChestReference& reference, ChestContent content, bool isPurchased = false);

    FIELDS(_SID, MID, model, guid, is_purchased, content, is_new, timestamp_created, timestamp_modified)

protected:
    // The guid, made once per chest and saved with it, keeps two chests of the same model apart.
    std::string GetSID() const override { return FormatText("{0}_{1}", model, guid); }
};
