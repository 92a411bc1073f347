// Lays out a text in a box: breaks its lines, chooses the font's size and positions each character.
#pragma once

#include "engine/enum.h"
#include "engine/text_markup.h"

#include <string>
#include <vector>

ENUM(Alignment, Left, Center, Right)

// Fonts are bold from this height on, in units.
constexpr float boldFrom = 40;

struct TextLayout {
    // All that the layout depends on.
    struct Request {
        std::string text;
        bool markup = true;
        float font = 32;      // in units
        Vector2 box{};        // in units; 0 is no limit
        int maxLineCount = 0; // 0: no limit
        bool shrink = true;   // tries smaller fonts, down to half the size, before cutting the text off with "…"
        Alignment alignment = Alignment::Left; // of shorter lines relative to the longest one
        float pixelsPerUnit = 1;

        bool operator==(const Request&) const = default;
    };
    struct Character {
        char32_t character;
        std::optional<Color> color;
        int index; // position in the text without markup, counting blanks
        int x, y;  // in pixels, from the layout's upper left corner: the pen position and the upper edge of the line
    };

    Request request;
    int fontPixels = 0;
    std::vector<Character> characters; // without blanks
    int lineCount = 0;
    int width = 0, height = 0; // in pixels

    Vector2 Size() const { return Vector2{float(width), float(height)} * (1 / request.pixelsPerUnit); }
};

TextLayout LayOut(const TextLayout::Request& request);
