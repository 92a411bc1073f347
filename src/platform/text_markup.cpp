/*
 * Turns text with colour marks into characters that each carry their colour, and colours into
 * codes. ParseMarkup keeps the open colours on a stack: a colour in brackets is pushed, [-] pops
 * one, and a character takes the top one or none. WithoutMarkup goes through the same parser, so
 * both agree on what is a mark.
 */
#include "platform/text_markup.h"

#include "platform/class_info.h"
#include "platform/utf8.h"

#include <algorithm>

std::optional<Color> ParseColor(std::string_view digits)
{
    Color color;
    FieldContext context;
    return ReadField(digits, color, context) ? std::optional(color) : std::nullopt;
}

std::string ToColorCode(const Color& color)
{
    std::string code;
    for (const float channel : {color.r, color.g, color.b, color.a}) {
        // Rounded, then held to two hex digits: 0.5 gives 127.5, so 128 and "80"; 1.2 gives 306,
        // so 255 and "FF".
        const int value = std::clamp(static_cast<int>(std::lround(channel * 255)), 0, 255);
        for (const int digit : {value / 16, value % 16}) code += "0123456789ABCDEF"[digit];
    }
    return code;
}

std::vector<MarkedCharacter> ParseMarkup(std::string_view text)
{
    std::vector<MarkedCharacter> characters;
    std::vector<Color> colors;
    for (std::size_t position = 0; position < text.size();) {
        if (text[position] == '[') {
            const auto end = text.find(']', position);
            const auto mark = text.substr(position + 1, end == std::string_view::npos ? 0 : end - position - 1);
            if (mark == "-" && !colors.empty()) {
                colors.pop_back();
                position = end + 1;
                continue;
            }
            if (const auto color = ParseColor(mark)) {
                colors.push_back(*color);
                position = end + 1;
                continue;
            }
        }
        // A bracket that made no mark comes through here as text. NextCharacter moves the position
        // on, as the loop itself doesn't.
        const char32_t character = NextCharacter(text, position);
        if (character == '\r') continue;
        characters.push_back({character, colors.empty() ? std::nullopt : std::optional(colors.back())});
    }
    return characters;
}

std::string WithoutMarkup(std::string_view text)
{
    std::string plain;
    for (const MarkedCharacter& marked : ParseMarkup(text)) AppendCharacter(plain, marked.character);
    return plain;
}
