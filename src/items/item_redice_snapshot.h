// The saved state of one ItemRedice, the cost of new random options for an item. It only has the fields that every
// saved state has.
#pragma once

#include "data/instance_data.h"

class ItemRediceSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    FIELDS(model, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
