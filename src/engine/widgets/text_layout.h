// How a text stands in a box: where its lines break, how large its characters are and where each goes.
#pragma once

#include "engine/enum.h"
#include "engine/text_markup.h"

#include <string>
#include <vector>

ENUM(Alignment, Left, Center, Right)

// Texts of this height in units, and larger ones, are bold.
constexpr float boldFrom = 40;

struct TextLayout {
    // What it was made from.
    struct Request {
        std::string text;
        bool markup = true;
        float font = 32;                       // in units
        Vector2 box{};                         // in units; 0 is no limit
        int maxLineCount = 0;                  // 0: no limit
        bool shrink = true;                    // else what doesn't fit ends in "…"
        Alignment alignment = Alignment::Left; // of the lines to each other
        float pixelsPerUnit = 1;

        bool operator==(const Request&) const = default;
    };
    struct Character {
        char32_t character;
        std::optional<Color> color;
        int index; // among all characters of the text
        int x, y;  // in pixels: the pen at its line's upper edge, from the layout's upper left corner
    };

    Request request;
    int fontPixels = 0;
    std::vector<Character> characters; // blanks are left out
    int lineCount = 0;
    int width = 0, height = 0; // in pixels

    Vector2 Size() const { return Vector2{float(width), float(height)} * (1 / request.pixelsPerUnit); }
};

TextLayout LayOut(const TextLayout::Request& request);
