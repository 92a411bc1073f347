// Functions for texts, which are always UTF-8. A character is a Unicode code point and takes one to four bytes.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Return the character at the byte `position` and move `position` to the next one. For an invalid byte they return
// U+FFFD and move by one byte. Call NextCharacter: it's faster for ASCII, and calls the other function for the rest.
char32_t NextLongCharacter(std::string_view text, std::size_t& position);
inline char32_t NextCharacter(std::string_view text, std::size_t& position)
{
    const auto first = static_cast<unsigned char>(text[position]);
    return first < 0x80 ? ++position, first : NextLongCharacter(text, position);
}
void AppendCharacter(std::string& text, char32_t character);

std::size_t CharacterCount(std::string_view text);
// Returns the first `count` characters, or the whole text if it's shorter.
std::string_view FirstCharacters(std::string_view text, std::size_t count);

// Returns the position of the first byte that isn't valid UTF-8, or npos.
std::size_t FindBrokenByte(std::string_view text);

char32_t ToUpper(char32_t character);
char32_t ToLowerOfAnyScript(char32_t character);
inline char32_t ToLower(char32_t character)
{
    if (character >= 0x80) return ToLowerOfAnyScript(character);
    return character >= 'A' && character <= 'Z' ? character + 32 : character;
}
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

// Return the text without white space at its ends. That includes line breaks and the spaces of other scripts, such as
// the wide one in Chinese. Call TrimWhiteSpace: it's faster if there is nothing to remove.
std::string_view TrimWhiteSpaceOff(std::string_view text);
inline std::string_view TrimWhiteSpace(std::string_view text)
{
    const auto isPlain = [](char letter) { return letter > ' ' && letter < 0x7F; };
    return text.empty() || (isPlain(text.front()) && isPlain(text.back())) ? text : TrimWhiteSpaceOff(text);
}
