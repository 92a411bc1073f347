// The saved state of one formation.
#pragma once

#include "data/instance_data.h"

class FormationSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    bool onStock = false;
    bool is_new_formation = false; // saved instead of `is_new`, which other snapshots use
    int level_general = 0, level_front = 0, level_rear = 0;

    FIELDS(_SID, MID, model, onStock, level_general, level_front, level_rear, is_new_formation, timestamp_created,
           timestamp_modified)
};
