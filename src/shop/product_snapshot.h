// The saved state of one product: its stocks, and what the player has bought.
#pragma once

#include "data/instance_data.h"

#include <cstdint>

class ProductReference;

class ProductSnapshot : public ModelSnapshot {
public:
    bool is_enable = false;
    int stock_current = 0, free_stock_current = 0;
    std::string last_restock_time, last_free_restock_time; // written by ToStamp()
    int restock_count = 0, count_purchased = 0;
    std::int64_t consumed_asset_standard = 0, consumed_amount_alternative = 0; // always 0
    double timestamp_purchased = 0; // of the last purchase: milliseconds since 1970
    float duration_remaining = 0;   // seconds

    ProductSnapshot() = default;
    explicit ProductSnapshot(const ProductReference& reference);

    FIELDS(model, is_enable, stock_current, free_stock_current, last_restock_time, last_free_restock_time,
           restock_count, count_purchased, consumed_asset_standard, consumed_amount_alternative, timestamp_purchased,
           duration_remaining, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
