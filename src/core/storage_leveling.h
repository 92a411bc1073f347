// The texts, sizes and prices with which the player is asked whether to enlarge the bag, the inventory, the roster or
// the ticket limit.
#pragma once

#include "core/asset_amounts.h"

struct StorageLevelingData {
    std::string requestEventName;
    std::string doneEventName;
    std::string title, description, description_MAX; // already translated
    int currentLevel = 0, currentSize = 0;
    int nextLevel = 0, nextSize = 0;
    // The fees in the storage's table row, from which the player is charged. Not a copy: changing them changes the
    // table.
    LevelFees* fee = nullptr;
};
