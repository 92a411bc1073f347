// The game's colours by name, from resources/Palette.xml. Templates say color="ember", so that a hundred
// screens stay alike.
#pragma once

#include "platform/geometry.h"

#include <optional>
#include <string_view>

class Palette {
public:
    static std::optional<Color> Find(std::string_view name);
};
