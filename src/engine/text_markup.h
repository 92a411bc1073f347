// Colours inside a text: "[ff9e43]ember[-] city". [-] goes back to the colour before; anything else in
// brackets stands as it is.
#pragma once

#include "engine/geometry.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct MarkedCharacter {
    char32_t character;
    std::optional<Color> color; // none: the label's own
};

// "ff9e43" or, with an alpha, "ff9e43cc".
std::optional<Color> ParseColor(std::string_view digits);
// "FF9E43CC": always with its alpha.
std::string ToColorCode(const Color& color);

std::vector<MarkedCharacter> ParseMarkup(std::string_view text);
// The text without its colours.
std::string WithoutMarkup(std::string_view text);
