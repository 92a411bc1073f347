// The saved state of one collection.
#pragma once

#include "data/instance_data.h"

#include <vector>

struct CollectionItemSnapshot {
    std::string model;
    int count = 0;

    FIELDS(model, count)
};

class CollectionReference;

class CollectionSnapshot : public ModelSnapshot {
public:
    // Leaves `content` empty, so Collection::count returns -1 for every model; the constructor
    // below fills it from the table row.
    CollectionSnapshot() = default;
    explicit CollectionSnapshot(const CollectionReference& reference);

    std::vector<CollectionItemSnapshot> content; // not saved

    FIELDS(_SID, MID, model, is_new, timestamp_created, timestamp_modified)
};
