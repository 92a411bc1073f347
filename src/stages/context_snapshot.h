// The saved progress of the player in one context, whose name is `model`.
#pragma once

#include "core/ordered_map.h"
#include "core/stage_enums.h"
#include "data/instance_data.h"

#include <cstdint>

class ContextReference;

class ContextSnapshot : public ModelSnapshot {
public:
    ContextSnapshot() = default;
    explicit ContextSnapshot(const ContextReference& reference); // for a new player

    bool state = false; // whether the context is unlocked
    int stage_idx_current = 0, stage_idx_min = 0;
    int stage_idx_max = 0; // the furthest stage won, at `stage_quality_max`
    std::int64_t stage_idx_total = 0;
    StageQuality stage_quality_current = StageQuality::Normal, stage_quality_max = StageQuality::Normal;
    OrderedMap<std::string, std::int64_t> reward_reentry; // unpaid rewards for entering, by asset

    FIELDS(model, state, stage_idx_current, stage_idx_min, stage_idx_max, stage_idx_total, stage_quality_current,
           stage_quality_max, reward_reentry, MID, _SID, is_new, timestamp_created, timestamp_modified)
};
