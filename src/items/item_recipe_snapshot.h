// The saved state of one item recipe.
#pragma once

#include "data/instance_data.h"

// Keeps whether a recipe is unlocked; a state made from a definition starts with that definition's
// initialUnlockState.
class ItemRecipeReference;

class ItemRecipeSnapshot : public ModelSnapshot {
public:
    bool isUnlocked = false;

    ItemRecipeSnapshot() = default;
    explicit ItemRecipeSnapshot(const ItemRecipeReference& reference);

    FIELDS(model, isUnlocked, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
