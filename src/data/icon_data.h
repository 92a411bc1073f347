// The sprite that serves as the icon of a unit, an item or something else.
#pragma once

#include "engine/fields.h"

#include <string>

struct IconData {
    std::string atlasName;
    std::string spriteName;

    FIELDS(atlasName, spriteName)
    bool operator==(const IconData&) const = default;
};
