// Characters of a text. All texts are UTF-8 and a character is a code point, whatever its bytes.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// The character at `position`, which moves behind it. A broken byte reads as U+FFFD, one at a time.
char32_t NextLongCharacter(std::string_view text, std::size_t& position);
inline char32_t NextCharacter(std::string_view text, std::size_t& position)
{
    const auto first = static_cast<unsigned char>(text[position]);
    return first < 0x80 ? ++position, first : NextLongCharacter(text, position);
}
void AppendCharacter(std::string& text, char32_t character);

std::size_t CharacterCount(std::string_view text);
// The first `count` characters, or all.
std::string_view FirstCharacters(std::string_view text, std::size_t count);

// Where the first broken byte stands; npos in sound UTF-8.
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

// Without the white space at both ends: blanks, line breaks and the wide blanks of other scripts.
std::string_view TrimWhiteSpaceOff(std::string_view text);
inline std::string_view TrimWhiteSpace(std::string_view text)
{
    const auto isPlain = [](char letter) { return letter > ' ' && letter < 0x7F; };
    return text.empty() || (isPlain(text.front()) && isPlain(text.back())) ? text : TrimWhiteSpaceOff(text);
}
