// The saved state of one relic.
#pragma once

#include "data/instance_data.h"

class RelicSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    int level = 0;

    FIELDS(_SID, MID, model, level, is_new, timestamp_created, timestamp_modified)
};
