// What the player is asked when the bag, the inventory, the roster or the ticket limit is to grow.
#pragma once

#include "core/asset_amounts.h"

struct StorageLevelingData {
    std::string requestEventName;
    std::string doneEventName;
    std::string title, description, description_MAX; // translated
    int currentLevel = 0, currentSize = 0;
    int nextLevel = 0, nextSize = 0;
    // The level row's own: an amount changed here is what the assets charge.
    LevelFees* fee = nullptr;
};
