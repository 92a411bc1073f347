// Whether the player knows a recipe for a unit.
#pragma once

#include "data/instance_data.h"

class UnitRecipeSnapshot : public ModelSnapshot {
public:
    bool isUnlocked = false;

    FIELDS(model, isUnlocked, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
