// Whether the player knows a recipe for an item.
#pragma once

#include "data/instance_data.h"

class ItemRecipeSnapshot : public ModelSnapshot {
public:
    bool isUnlocked = false;

    FIELDS(model, isUnlocked, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
