// The saved state of one way to roll an item anew.
#pragma once

#include "data/instance_data.h"

class ItemRediceSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    FIELDS(model, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
