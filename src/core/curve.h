// A number that follows time: it passes through its keys, and is at rest at each of them.
#pragma once

#include "platform/fields.h"

#include <vector>

struct Curve {
    struct Key {
        FIELDS(time, value)
        float time = 0, value = 0;
    };
    std::vector<Key> keys; // by rising time

    FIELDS(keys)

    // Before the first key its value, behind the last one that one's; 0 without keys.
    float Evaluate(float time) const
    {
        if (keys.empty()) return 0;
        if (time <= keys.front().time) return keys.front().value;
        for (std::size_t i = 1; i < keys.size(); ++i) {
            if (time >= keys[i].time) continue;
            const Key &from = keys[i - 1], &to = keys[i];
            const float part = (time - from.time) / (to.time - from.time);
            return from.value + (to.value - from.value) * part * part * (3 - 2 * part);
        }
        return keys.back().value;
    }
};
