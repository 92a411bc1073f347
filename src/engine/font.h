// The game's typeface in one size. Each character is drawn once, into a page that holds many of them. Texts are copied
// from the pages.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <unordered_map>

struct SDL_Texture;

// The typeface draws the marks ‘ ’ “ ” … as wide as a Chinese character. Next to Latin letters they should be narrow.
// Narrow() returns the character for which Font draws the narrow form.
constexpr char32_t Narrow(char32_t mark)
{
    return mark | 0x100000; // in Unicode's private use area
}

// A drawn character, in pixels.
struct Glyph {
    int page = -1;                           // -1 if there is nothing to draw, as for a space
    int x = 0, y = 0, width = 0, height = 0; // the place on the page
    int left = 0, top = 0;                   // offset of the drawing from the pen position and the line's upper edge
};

class Font {
public:
    // Returns whether a typeface with Chinese characters is installed. Without one, texts are invisible.
    static bool isThere();
    static Font& OfSize(int pixels);

    int LineHeight() const { return lineHeight; }
    int Advance(char32_t character); // the distance to the next character, in pixels
    // Returns a character, or with `outline` the wider shape to draw behind it. The outline's width is in pixels.
    const Glyph& Find(char32_t character, int outline, bool isBold = false);

    static SDL_Texture* Page(int page);
    // Deletes all pages if there are too many. Glyphs become invalid, so only call this between two frames.
    static void Tidy();

    ~Font();

private:
    explicit Font(int pixels);
    static std::map<int, std::unique_ptr<Font>>& All();
    void* Face(int outline); // returns a TTF_Font with this outline, or `nullptr`
    Glyph Draw(char32_t character, int outline, bool isBold);

    int pixels, lineHeight, ascent;
    std::map<int, void*> faces;
    std::unordered_map<char32_t, int> advances;
    std::unordered_map<std::uint64_t, Glyph> glyphs;
};
