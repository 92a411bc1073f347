/*
 * Converts between colours and their hex codes, and splits a text with colour marks into
 * characters. ParseMarkup() does the reading and uses ParseColor() to decide whether brackets hold
 * a mark; WithoutMarkup() builds on its result and drops the colours.
 */
#include "engine/text_markup.h"

#include "engine/utf8.h"

#include <algorithm>
#include <charconv>
#include <cstdint>

std::optional<Color> ParseColor(std::string_view digits)
{
    std::uint32_t value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    // The number must use up all digits, so "ff9e4x" is refused although its beginning is valid.
    if (error != std::errc() || end != digits.data() + digits.size() || (digits.size() != 6 && digits.size() != 8))
        return std::nullopt;
    // Six digits get full alpha: ff9e43 becomes ff9e43ff.
    if (digits.size() == 6) value = value << 8 | 0xff;
    const auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xff) / 255.0f; };
    return Color{part(24), part(16), part(8), part(0)};
}

std::string ToColorCode(const Color& color)
{
    std::string code;
    for (const float channel : {color.r, color.g, color.b, color.a}) {
        // Channels outside 0 to 1 are clamped, so that each gives exactly two digits. 0.5 becomes
        // 128, or "80".
        const int value = std::clamp(static_cast<int>(std::lround(channel * 255)), 0, 255);
        for (const int digit : {value / 16, value % 16}) code += "0123456789ABCDEF"[digit];
    }
    return code;
}

std::vector<MarkedCharacter> ParseMarkup(std::string_view text)
{
    std::vector<MarkedCharacter> characters;
    // The colours whose marks are still open, innermost last. A [-] without an open colour stays
    // ordinary text.
    std::vector<Color> colors;
    for (std::size_t position = 0; position < text.size();) {
        if (text[position] == '[') {
            const auto end = text.find(']', position);
            // Without a closing bracket the mark is empty, which isn't a colour, so the bracket
            // itself is shown.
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
