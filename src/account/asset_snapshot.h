// The saved state of one asset.
#pragma once

#include "data/instance_data.h"

#include <cstdint>

class AssetReference;

class AssetSnapshot : public ModelSnapshot {
public:
    AssetSnapshot() = default;
    explicit AssetSnapshot(const AssetReference& reference); // for a new account

    std::int64_t amount_current = 0;
    std::int64_t amount_max = 0;        // the highest amount ever held
    std::string recent_free_asset_time; // written by ToStamp()
    std::int64_t total_amount = 0, total_consume = 0;
    bool counts_small_gems = true; // unused, but saves contain it

    FIELDS(model, amount_current, amount_max, recent_free_asset_time, total_amount, total_consume, MID, _SID, is_new,
           timestamp_created, timestamp_modified, counts_small_gems)
};
