// The saved state of one achievement.
#pragma once

#include "core/format.h"
#include "core/ordered_map.h"
#include "data/instance_data.h"

#include <vector>

class AchievementReference;

class AchievementSnapshot : public InstanceSnapshot {
public:
    AchievementSnapshot() = default;
    explicit AchievementSnapshot(const AchievementReference& reference);

    std::string model;
    int group_idx = 0;
    int sub_idx = 0;                 // always 0, and not saved
    OrderedMap<int, double> history; // nothing uses it
    bool is_available = true;
    bool is_complete = false;
    std::vector<bool> reward_state; // for each reward, whether it has started
    int reward_index = 0;           // see Achievement::rewardIndex()

    FIELDS(_SID, MID, model, group_idx, history, is_available, is_complete, reward_state, reward_index, is_new,
           timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return FormatText("{0}_{1}_{2}", model, group_idx, sub_idx); }
};
