// The saved state of a menu.
#pragma once

#include "data/instance_data.h"

#include <cstdint>

// A declaration is enough for the reference below. Including menu.h would be circular, because it
// includes this header.
class MenuReference;

class MenuSnapshot : public InstanceSnapshot {
public:
    std::string model, name;
    bool state = false;
    std::uint64_t count = 0;
    bool isUnlocked = false;

    MenuSnapshot() = default;
    explicit MenuSnapshot(const MenuReference& reference);

    FIELDS(_SID, MID, model, name, state, count, isUnlocked, is_new, timestamp_created, timestamp_modified)

protected:
    // Two menus with the same model would get the same ID, whatever their names.
    std::string GetSID() const override { return model; }
};
