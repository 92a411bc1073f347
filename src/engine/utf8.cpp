/*
 * Decodes, encodes and transforms UTF-8 texts one code point at a time. ReadCharacter is the
 * strict decoder behind the slow paths: it reports a length of 0 for broken input, which
 * NextLongCharacter turns into U+FFFD and a step of one byte, and FindBrokenByte into a position.
 * Loops over a text therefore end even if its bytes are garbage. Changes of case decode a
 * character, map it and append it to a new string. Letters outside ASCII go through a shared
 * locale and stay unchanged if the system doesn't have it.
 */
#include "engine/utf8.h"

#include <clocale>
#include <cstdint>
#include <cstring>
#include <cwctype>

namespace {
// Reads the character at `position` and returns its length in bytes, or 0 if it isn't valid UTF-8.
std::size_t ReadCharacter(std::string_view text, std::size_t position, char32_t& character)
{
    // Bytes behind the end read as 0. That isn't a following byte (10xxxxxx), so a character that
    // is cut off at the end of the text fails the check below without being read past the end.
    const auto byte = [&](std::size_t i) {
        return position + i < text.size() ? static_cast<unsigned char>(text[position + i]) : 0u;
    };
    const auto first = byte(0);
    if (first < 0x80) {
        character = first;
        return 1;
    }
    // 0x80 to 0xBF can't start a character. 0xC0 and 0xC1 would only start needlessly long forms
    // of ASCII, and bytes from 0xF5 would lead beyond U+10FFFF.
    const std::size_t length = first >= 0xC2 && first < 0xE0   ? 2
                               : first >= 0xE0 && first < 0xF0 ? 3
                               : first >= 0xF0 && first < 0xF5 ? 4
                                                               : 0;
    if (length == 0) return 0;
    // Keeps the payload of the first byte. For E4 B8 AD the length is 3 and the mask 0x0F, which
    // leaves 4; the next bytes make it 0x138 and then 0x4E2D.
    character = first & (0x7Fu >> length);
    for (std::size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return 0;
        character = character << 6 | (byte(i) & 0x3F);
    }
    // Two bytes need no such check, as a first byte from 0xC2 already gives at least 0x80.
    const bool isTooLong = (length == 3 && character < 0x800) || (length == 4 && character < 0x10000);
    const bool isSurrogate = character >= 0xD800 && character < 0xE000;
    return isTooLong || isSurrogate || character > 0x10FFFF ? 0 : length;
}

// Returns a locale that knows the upper and lower case of all scripts, whatever the language of the system.
locale_t LetterLocale()
{
    // Made at the first call and kept until the program ends. It's null if the system lacks this
    // locale, so callers must test it.
    static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return locale;
}

// The result can differ in length from the text, so the reserved size is just an estimate. An
// invalid byte comes out as the three bytes of U+FFFD.
template <class Change>
std::string ChangeEach(std::string_view text, Change change)
{
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) AppendCharacter(result, change(NextCharacter(text, i)));
    return result;
}

bool IsWhiteSpace(char32_t character)
{
    return character == ' ' || (character >= 9 && character <= 13) || character == 0x85 || character == 0xA0 ||
           character == 0x1680 || (character >= 0x2000 && character <= 0x200A) || character == 0x2028 ||
           character == 0x2029 || character == 0x202F || character == 0x205F || character == 0x3000;
}
}

char32_t NextLongCharacter(std::string_view text, std::size_t& position)
{
    char32_t character = 0;
    const std::size_t length = ReadCharacter(text, position, character);
    position += length == 0 ? 1 : length;
    return length == 0 ? U'\uFFFD' : character;
}

void AppendCharacter(std::string& text, char32_t character)
{
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    const int following = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    // The shift builds the length marker: 0xC0 for one following byte, 0xE0 for two, 0xF0 for
    // three. The top bits of the character fill the rest.
    text += static_cast<char>(((0xF0 << (3 - following)) & 0xF0) | (character >> (6 * following)));
    for (int i = following - 1; i >= 0; --i) text += static_cast<char>(0x80 | (character >> (6 * i) & 0x3F));
}

std::size_t CharacterCount(std::string_view text)
{
    std::size_t count = 0;
    for (std::size_t i = 0; i < text.size(); ++count) NextCharacter(text, i);
    return count;
}

std::string_view FirstCharacters(std::string_view text, std::size_t count)
{
    std::size_t end = 0;
    for (; count > 0 && end < text.size(); --count) NextCharacter(text, end);
    return text.substr(0, end);
}

std::size_t FindBrokenByte(std::string_view text)
{
    std::size_t i = 0;
    while (i < text.size()) {
        // Skips 16 ASCII characters at a time, as most tables hardly contain any others.
        std::uint64_t bytes[2];
        while (i + sizeof bytes <= text.size()) {
            std::memcpy(bytes, text.data() + i, sizeof bytes);
            // A set top bit in one of the 16 bytes means that a character isn't ASCII.
            // ReadCharacter then takes one character, and the fast loop tries again behind it.
            if ((bytes[0] | bytes[1]) & 0x8080808080808080u) break;
            i += sizeof bytes;
        }
        if (i == text.size()) break;
        char32_t character;
        const std::size_t length = ReadCharacter(text, i, character);
        if (length == 0) return i;
        i += length;
    }
    return std::string_view::npos;
}

char32_t ToUpper(char32_t character)
{
    // ASCII letters don't need the locale, so they change even where it's missing.
    if (character < 0x80) return character >= 'a' && character <= 'z' ? character - 32 : character;
    return LetterLocale() ? static_cast<char32_t>(towupper_l(static_cast<wint_t>(character), LetterLocale()))
                          : character;
}

char32_t ToLowerOfAnyScript(char32_t character)
{
    return LetterLocale() ? static_cast<char32_t>(towlower_l(static_cast<wint_t>(character), LetterLocale()))
                          : character;
}

std::string ToUpper(std::string_view text)
{
    return ChangeEach(text, [](char32_t character) { return ToUpper(character); });
}

std::string ToLower(std::string_view text)
{
    return ChangeEach(text, [](char32_t character) { return ToLower(character); });
}

std::string_view TrimWhiteSpaceOff(std::string_view text)
{
    while (!text.empty()) {
        std::size_t length = 0;
        if (!IsWhiteSpace(NextCharacter(text, length))) break;
        text.remove_prefix(length);
    }
    while (!text.empty()) {
        std::size_t start = text.size() - 1;
        while (start > 0 && (text[start] & 0xC0) == 0x80) --start;
        // The last character must end exactly at the end of the text. In "a", space, 0x80 the
        // search for a start goes back to the space, which ends one byte too early, so the stray
        // byte and the space both stay.
        std::size_t end = start;
        if (!IsWhiteSpace(NextCharacter(text, end)) || end != text.size()) break;
        text = text.substr(0, start);
    }
    return text;
}
