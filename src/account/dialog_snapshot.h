// How often a dialog has been played to its end.
#pragma once

#include "data/instance_data.h"
#include "platform/fields.h"

class DialogReference;

class DialogSnapshot : public InstanceSnapshot {
public:
    std::string model;
    bool is_read = false; // not saved
    int count_play = 0;

    DialogSnapshot() = default;
    explicit DialogSnapshot(const DialogReference& reference);

    FIELDS(_SID, MID, model, count_play, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return model; }
};
