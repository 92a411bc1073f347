// The game's typeface, in every size it is asked for. Characters are drawn once and kept in pages,
// from which texts are put together.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <unordered_map>

struct SDL_Texture;

// The typeface draws ‘ ’ “ ” … for Chinese, each in the square of a character. This one stands for the form that
// the mark has beside Latin letters.
constexpr char32_t Narrow(char32_t mark)
{
    return mark | 0x100000; // a character for private use
}

struct Glyph {
    int page = -1; // -1: nothing to draw
    int x = 0, y = 0, width = 0, height = 0;
    int left = 0, top = 0; // from the pen at the upper edge of the line
};

class Font {
public:
    // Whether any typeface that is installed has Chinese. Without one no letter is drawn.
    static bool isThere();
    // So many pixels high.
    static Font& OfSize(int pixels);

    int LineHeight() const { return lineHeight; }
    int Advance(char32_t character);
    // With an outline of so many pixels; 0 is the character itself.
    const Glyph& Find(char32_t character, int outline, bool isBold = false);

    // A page's texture, brought up to date.
    static SDL_Texture* Page(int page);
    // Forgets all characters when there are too many pages. Only between two frames.
    static void Tidy();

    ~Font();

private:
    explicit Font(int pixels);
    static std::map<int, std::unique_ptr<Font>>& All();
    void* Face(int outline); // the typeface with this outline
    Glyph Draw(char32_t character, int outline, bool isBold);

    int pixels, lineHeight, ascent;
    std::map<int, void*> faces;
    std::unordered_map<char32_t, int> advances;
    std::unordered_map<std::uint64_t, Glyph> glyphs;
};
