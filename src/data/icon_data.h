// Which sprite stands for something.
#pragma once

#include "engine/fields.h"

#include <string>

struct IconData {
    std::string atlasName;
    std::string spriteName;

    FIELDS(atlasName, spriteName)
    bool operator==(const IconData&) const = default;
};
