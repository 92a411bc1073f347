// The saved state of one VIP level.
#pragma once

#include "data/instance_data.h"

// Records whether a VIP level was reached, which keeps its instant rewards from being given again
// after a restart.
class VipLevelReference;

class VipLevelSnapshot : public ModelSnapshot {
public:
    VipLevelSnapshot() = default;
    explicit VipLevelSnapshot(const VipLevelReference& reference);

    int level = 0;
    bool is_complete = false;

    FIELDS(model, level, is_complete, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
