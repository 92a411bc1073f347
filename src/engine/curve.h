// A value over time, drawn through a few points: flat at each, smooth between two, and level before the
// first and after the last.
#pragma once

#include "engine/class_info.h"

#include <vector>

struct Curve {
    struct Key {
        float time = 0, value = 0;
        bool operator==(const Key&) const = default;
    };
    std::vector<Key> keys; // by rising time

    // 0 without keys.
    float At(float time) const;
};

// "0 0, 0.5 1, 1 0": time and value of each point.
bool ReadField(std::string_view text, Curve& field, FieldContext& context);
