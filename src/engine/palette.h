// Named colours and text sizes from resources/Palette.xml. Templates use them, as in color="ember" or font="heading",
// so that all screens have the same style.
#pragma once

#include "engine/geometry.h"

#include <optional>
#include <string_view>

class Palette {
public:
    static std::optional<Color> Find(std::string_view name);
    static std::optional<float> FindTextSize(std::string_view name); // in units
};
