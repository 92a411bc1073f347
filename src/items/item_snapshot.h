// The saved state of one item: the random values that it got when it was created, and what the player has changed.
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
    // Creates the state of a new item, and chooses its value and options at random.
    explicit ItemSnapshot(const ItemReference& reference);
    // Chooses new options at random. An option stays as it is if the definition has none to choose from.
    void RollOptions(const ItemReference& reference);

    FIELDS(model, guid, is_locked, star, grade, level, value, mainOptionModel, uniqueOptionModel, subOptionModels, MID,
           _SID, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return FormatText("{0}_{1}", model, guid); }
};
