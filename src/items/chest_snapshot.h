// The saved state of one chest.
#pragma once

#include "core/format.h"
#include "data/instance_data.h"
#include "items/chest_content.h"

// Keeps a chest's content and purchase flag under an SID made of model and guid: model Wood with
// guid 7 gives Wood_7.
class ChestSnapshot : public InstanceSnapshot {
public:
    std::string model;
    std::string guid;
    bool is_purchased = false;
    ChestContent content;

    FIELDS(_SID, MID, model, guid, is_purchased, content, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return FormatText("{0}_{1}", model, guid); }
};
