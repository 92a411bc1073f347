// A value that changes over time. It eases in and out between its keys. Before the first key and after the last one it
// is constant.
#pragma once

#include "engine/class_info.h"

#include <vector>

struct Curve {
    struct Key {
        float time = 0, value = 0;
        bool operator==(const Key&) const = default;
    };
    std::vector<Key> keys; // in the order of their times

    float At(float time) const; // returns 0 if there are no keys
};

// Reads a template's text such as "0 0, 0.5 1, 1 0": the time and value of each key.
bool ReadField(std::string_view text, Curve& field, FieldContext& context);
