// The saved play count of a dialog.
#pragma once

#include "data/instance_data.h"

class DialogSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    bool is_read = false; // neither saved nor used
    int count_play = 0;

    FIELDS(_SID, MID, model, count_play, is_new, timestamp_created, timestamp_modified)
};
