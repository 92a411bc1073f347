/*
 * Cleans a typed name in two passes: it first drops hidden characters, then trims the ends.
 */
#include "common/player_name.h"

#include "engine/utf8.h"

#include <algorithm>
#include <utility>

// Returns whether a character is invisible, or a blank other than ' '.
static bool isHidden(char32_t letter)
{
    // Both ends of a range belong to it. The ordinary space, 0x20, lies between the first two
    // ranges and is therefore kept.
    static constexpr std::pair<char32_t, char32_t> hidden[] = {
        {0, 0x1F},          {0x7F, 0xA0},       {0xAD, 0xAD},      {0x34F, 0x34F},   {0x61C, 0x61C},   {0x115F, 0x1160},
        {0x1680, 0x1680},   {0x17B4, 0x17B5},   {0x180B, 0x180F},  {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F},
        {0x2800, 0x2800},   {0x3164, 0x3164},   {0xFE00, 0xFE0F},  {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB},
        {0x1BCA0, 0x1BCA3}, {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
    return std::ranges::any_of(hidden,
                               [letter](const auto& range) { return letter >= range.first && letter <= range.second; });
}

std::string ToPlayerName(std::string_view typed)
{
    std::string visible;
    for (std::size_t i = 0; i < typed.size();)
        if (const char32_t letter = NextCharacter(typed, i); !isHidden(letter)) AppendCharacter(visible, letter);
    // Trims last, because dropping a hidden character can expose a space: U+200B, a space and "Bo"
    // become " Bo", then "Bo".
    return std::string(TrimWhiteSpace(visible));
}
