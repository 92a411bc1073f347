// Colour marks inside a text, as in "[ff9e43]ember[-] city". [-] restores the previous colour. Anything else in
// brackets is ordinary text.
#pragma once

#include "engine/geometry.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct MarkedCharacter {
    char32_t character;
    std::optional<Color> color; // `nullopt` means the label's own colour
};

// Parses "ff9e43" or, with alpha, "ff9e43cc". Returns `nullopt` for anything else.
std::optional<Color> ParseColor(std::string_view digits);
// Returns a code such as "FF9E43CC", always with alpha.
std::string ToColorCode(const Color& color);

// Returns the characters to show, each with its colour.
std::vector<MarkedCharacter> ParseMarkup(std::string_view text);
// Returns the text without its colour marks.
std::string WithoutMarkup(std::string_view text);
