// The saved state of one recipe: whether the player has unlocked it.
#pragma once

#include "data/instance_data.h"

class UnitRecipeReference;

class UnitRecipeSnapshot : public ModelSnapshot {
public:
    bool isUnlocked = false;

    UnitRecipeSnapshot() = default;
    explicit UnitRecipeSnapshot(const UnitRecipeReference& reference);

    FIELDS(model, isUnlocked, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
