// The saved state of one ItemRedice, which has no values of its own.
#pragma once

#include "data/instance_data.h"

class ItemRediceSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    FIELDS(model, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
