// How often a dialog has been played to its end.
#pragma once

#include "data/instance_data.h"

class DialogSnapshot : public ModelSnapshot {
public:
    using ModelSnapshot::ModelSnapshot;

    bool is_read = false; // not saved
    int count_play = 0;

    FIELDS(_SID, MID, model, count_play, is_new, timestamp_created, timestamp_modified)
};
