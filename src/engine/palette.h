// The game's colours and text sizes by name, from resources/Palette.xml. Templates say color="ember" and
// font="heading", so that a hundred screens stay alike.
#pragma once

#include "engine/geometry.h"

#include <optional>
#include <string_view>

class Palette {
public:
    static std::optional<Color> Find(std::string_view name);
    static std::optional<float> FindTextSize(std::string_view name); // in units
};
