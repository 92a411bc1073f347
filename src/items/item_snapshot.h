// The saved state of one item: what was rolled when it was made, and what became of it.
#pragma once

#include "core/format.h"
#include "data/instance_data.h"

#include <vector>

class ItemReference;

class ItemSnapshot : public InstanceSnapshot {
public:
    std::string model;
    std::string guid;
    bool is_locked = false;
    int star = 0, grade = 0, level = 0;
    float value = 0;
    std::string mainOptionModel, uniqueOptionModel;
    std::vector<std::string> subOptionModels;

    ItemSnapshot() = default;
    // Rolls a new item.
    explicit ItemSnapshot(const ItemReference& reference);
    // Draws its options. One for which the definition offers nothing stays as it is.
    void RollOptions(const ItemReference& reference);

    FIELDS(model, guid, is_locked, star, grade, level, value, mainOptionModel, uniqueOptionModel, subOptionModels, MID,
           _SID, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return FormatText("{0}_{1}", model, guid); }
};
