/*
 * Turns characters into pixels for the screen. Fontconfig finds one typeface file, which is mapped
 * into memory, and SDL_ttf opens it separately for each size and outline in use. Find() looks up a
 * glyph and has Draw() make it on first use: rendered in white, thickened and copied to the last
 * page, which fonts of different sizes share. Page() then brings that page's texture up to date,
 * so it has to be called after Find(). Glyphs refer to pages by index, which is why Tidy() drops
 * both together.
 */
#include "engine/font.h"

#include "engine/log.h"
#include "engine/widgets/canvas.h"

#include <SDL.h>
#include <SDL_ttf.h>
#include <fontconfig/fontconfig.h>

#include <algorithm>
#include <fcntl.h>
#include <string>
#include <string_view>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <vector>

namespace {
// A page's pixels take 1024 × 1024 × 4 bytes, or 4 MiB. `mostPages` doesn't stop Draw() from
// adding pages; above it, Tidy() starts afresh.
constexpr int pageSize = 1024, mostPages = 16; // the size is in pixels

// A transparent picture with rows of white characters.
struct GlyphPage {
    SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormat(0, pageSize, pageSize, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Texture* texture = nullptr;
    // The value of Canvas::generation for which `texture` was created. If it differs, the texture
    // is neither used nor destroyed.
    int generation = -1;
    // `changedBottom` is the row after the last changed one; 0 means that nothing is waiting.
    int changedTop = 0, changedBottom = 0; // rows of pixels that the texture doesn't have yet
    int x = 0, y = 0, rowHeight = 0;       // where the next character goes

    // White even where transparent, so that filtering during scaling can't mix a dark colour into
    // the edges.
    GlyphPage() { SDL_FillRect(pixels, nullptr, 0x00ffffff); }
    ~GlyphPage()
    {
        if (texture && generation == Canvas::generation) SDL_DestroyTexture(texture);
        SDL_FreeSurface(pixels);
    }
    // Finds room at x, y but leaves advancing x to the caller. With x = 1000, a width of 30 would
    // reach 1030 > 1024, so a new row begins below the tallest character of the old one. Returns
    // false if the page has no room left below.
    bool Reserve(int width, int height)
    {
        if (x + width > pageSize) {
            x = 0;
            y += rowHeight;
            rowHeight = 0;
        }
        rowHeight = std::max(rowHeight, height);
        return y + height <= pageSize;
    }
};
std::vector<std::unique_ptr<GlyphPage>> pages;

// A font file, which stays mapped into memory until the process ends. All sizes share it.
struct Typeface {
    std::string_view data; // empty if no typeface was found
    int number = 0;        // the typeface's index in the file, which may contain several
};

std::string_view Map(const char* path)
{
    const int file = open(path, O_RDONLY | O_CLOEXEC);
    struct stat state {};
    void* content = MAP_FAILED;
    if (file >= 0 && fstat(file, &state) == 0)
        content = mmap(nullptr, static_cast<std::size_t>(state.st_size), PROT_READ, MAP_PRIVATE, file, 0);
    // The mapping stays valid without the descriptor.
    if (file >= 0) close(file);
    if (content == MAP_FAILED) return {};
    return {static_cast<const char*>(content), static_cast<std::size_t>(state.st_size)};
}

// Returns the game's usual typeface or, if it isn't installed, another one with Chinese characters.
Typeface FindTypeface()
{
    // The charset lists three characters that the typeface must have: A, 战 and 烬.
    static constexpr const char* wanted =
        "WenQuanYi Micro Hei:weight=regular:slant=roman:scalable=true:charset=41 6218 70ec";
    // Use a configuration of our own. Libraries that draw window frames may be using the process's common one.
    FcConfig* config = FcInitLoadConfigAndFonts();
    FcPattern* pattern = FcNameParse(reinterpret_cast<const FcChar8*>(wanted));
    FcConfigSubstitute(config, pattern, FcMatchPattern); // FcDefaultSubstitute might load the common one
    FcResult result{};
    FcPattern* found = FcFontMatch(config, pattern, &result);
    FcCharSet* characters = nullptr;
    FcChar8* path = nullptr;
    Typeface typeface;
    // FcFontMatch returns the closest font even if it lacks wanted characters, hence the check.
    // `path` belongs to `found`, so the file must be mapped before the pattern is destroyed.
    if (found && FcPatternGetCharSet(found, FC_CHARSET, 0, &characters) == FcResultMatch &&
        FcCharSetHasChar(characters, U'烬') && FcPatternGetString(found, FC_FILE, 0, &path) == FcResultMatch)
        typeface.data = Map(reinterpret_cast<const char*>(path));
    if (typeface.data.empty())
        Log::Error("No font with Chinese characters was found. Please install one, such as fonts-wqy-microhei");
    else
        FcPatternGetInteger(found, FC_INDEX, 0, &typeface.number);
    if (found) FcPatternDestroy(found);
    FcPatternDestroy(pattern);
    if (config) FcConfigDestroy(config);
    return typeface;
}

// Searches once, on first use. A failure is remembered, too.
const Typeface& TheTypeface()
{
    static const Typeface typeface = FindTypeface();
    return typeface;
}

bool isNarrow(char32_t character)
{
    return character == Narrow(character);
}
// Removes exactly the bit that Narrow() sets: 0x10201C becomes 0x201C.
char32_t WithoutForm(char32_t character)
{
    return isNarrow(character) ? character - Narrow(0) : character;
}

// Returns the space on each side of a narrow quotation mark, in pixels.
int Margin(TTF_Font* face)
{
    return TTF_FontHeight(face) / 24;
}

// A narrow mark is as wide as its visible part plus both margins: at a font height of 48 the
// margin is 2, so 5 visible pixels give 9.
int Measure(TTF_Font* face, char32_t character)
{
    if (character == Narrow(U'…')) return 3 * Measure(face, '.');
    int left = 0, right = 0, advance = TTF_FontHeight(face) / 2;
    TTF_GlyphMetrics32(face, WithoutForm(character), &left, &right, nullptr, nullptr, &advance);
    return isNarrow(character) ? right - left + 2 * Margin(face) : advance;
}

// How much thicker strokes are made on each side, as a fraction of the font size. The typeface itself is thin and has
// no bold form.
constexpr float normalWeight = 0.01f, boldWeight = 0.022f;

// Makes the strokes of a white drawing thicker on each side. Returns by how many whole pixels the picture has grown on
// each side.
int Thicken(SDL_Surface*& drawn, float pixels)
{
    // Each pass adds one pixel per side, the last one with the remaining fraction as its strength.
    // Bold at size 100 means 2.2 pixels: passes of 1, 1 and 0.2, and a result of 3.
    int added = 0;
    for (; pixels > 0; pixels -= 1, ++added) {
        const float part = std::min(pixels, 1.0f);
        SDL_Surface* const from = drawn;
        const auto alpha = [from](int x, int y) -> int {
            if (x < 0 || y < 0 || x >= from->w || y >= from->h) return 0;
            const auto* row = static_cast<const char*>(from->pixels) + y * from->pitch;
            return static_cast<int>(reinterpret_cast<const Uint32*>(row)[x] >> 24);
        };
        drawn = SDL_CreateRGBSurfaceWithFormat(0, from->w + 2, from->h + 2, 32, SDL_PIXELFORMAT_ARGB8888);
        for (int y = 0; y < drawn->h; ++y) {
            auto* row = reinterpret_cast<Uint32*>(static_cast<char*>(drawn->pixels) + y * drawn->pitch);
            for (int x = 0; x < drawn->w; ++x) {
                // The new picture begins one pixel further left and up, so its pixel x, y lies
                // over x - 1, y - 1 of the old one.
                const int left = x - 2, right = x, above = y - 2, below = y;
                const int own = alpha(x - 1, y - 1);
                const int beside =
                    std::max({alpha(left, y - 1), alpha(right, y - 1), alpha(x - 1, above), alpha(x - 1, below)});
                const int aslant =
                    std::max({alpha(left, above), alpha(right, above), alpha(left, below), alpha(right, below)});
                // With `part` 0.4, an empty pixel beside one of alpha 200 gets 80. Diagonal
                // neighbours count half, which keeps corners round.
                const float spread = static_cast<float>(own) * (1 - part) +
                                     part * std::max(static_cast<float>(beside), static_cast<float>(aslant) / 2);
                // Never below the old alpha, or thin strokes would fade.
                const int shown = std::max(own, static_cast<int>(std::min(spread, 255.0f)));
                row[x] = static_cast<Uint32>(shown) << 24 | 0xffffff;
            }
        }
        SDL_FreeSurface(from);
    }
    return added;
}
}

bool Font::isThere()
{
    return !TheTypeface().data.empty();
}

std::map<int, std::unique_ptr<Font>>& Font::All()
{
    static std::map<int, std::unique_ptr<Font>> fonts;
    return fonts;
}

Font& Font::OfSize(int pixels)
{
    // Clamped before the lookup, so that sizes 1 to 4 share one font.
    pixels = std::clamp(pixels, 4, 400);
    auto& font = All()[pixels];
    if (!font) font.reset(new Font(pixels));
    return *font;
}

Font::Font(int pixels) : pixels(pixels), lineHeight(pixels * 5 / 4), ascent(pixels)
{
    // Spare line height is split evenly above and below. With a height of 46 and a line height of
    // 50, the ascent grows by 2.
    if (auto* face = static_cast<TTF_Font*>(Face(0))) {
        lineHeight = std::max(TTF_FontLineSkip(face), pixels * 5 / 4);
        ascent = TTF_FontAscent(face) + (lineHeight - TTF_FontHeight(face)) / 2;
    }
}

Font::~Font()
{
    for (const auto& [outline, face] : faces)
        if (face) TTF_CloseFont(static_cast<TTF_Font*>(face));
}

void* Font::Face(int outline)
{
    // A failure stays in the map as a null pointer, so it is logged once per size and outline, not
    // for every character.
    const auto [place, isNew] = faces.try_emplace(outline, nullptr);
    if (isNew && isThere()) {
        if (!TTF_WasInit()) TTF_Init();
        const Typeface& typeface = TheTypeface();
        // This doesn't copy the data; SDL_ttf reads from the mapping for as long as the face is
        // open.
        SDL_RWops* data = SDL_RWFromConstMem(typeface.data.data(), static_cast<int>(typeface.data.size()));
        TTF_Font* face = TTF_OpenFontIndexRW(data, 1, pixels, typeface.number);
        if (face) {
            TTF_SetFontHinting(face, TTF_HINTING_LIGHT);
            TTF_SetFontOutline(face, outline);
        } else {
            Log::Error(std::string("The typeface can't be read: ") + TTF_GetError());
        }
        place->second = face;
    }
    return place->second;
}

int Font::Advance(char32_t character)
{
    // Without a typeface, half the size remains as the width. Bold characters have no width of
    // their own.
    const auto [place, isNew] = advances.try_emplace(character, pixels / 2);
    if (isNew)
        if (auto* face = static_cast<TTF_Font*>(Face(0))) place->second = Measure(face, character);
    return place->second;
}

const Glyph& Font::Find(char32_t character, int outline, bool isBold)
{
    // The key holds the style above the character's 32 bits: bold 'A' with outline 3 is 7 << 32 |
    // 0x41. References stay valid when the map grows, until Tidy().
    const auto [place, isNew] = glyphs.try_emplace((outline * 2ull + isBold) << 32 | character);
    if (isNew) place->second = Draw(character, outline, isBold);
    return place->second;
}

Glyph Font::Draw(char32_t character, int outline, bool isBold)
{
    Glyph glyph;
    auto* face = static_cast<TTF_Font*>(Face(outline));
    if (!face || character == ' ') return glyph;
    const SDL_Color white{255, 255, 255, 255};
    const bool isDots = character == Narrow(U'…');
    SDL_Surface* drawn = isDots ? TTF_RenderUTF8_Blended(face, "...", white)
                                : TTF_RenderGlyph32_Blended(face, WithoutForm(character), white);
    if (!drawn) return glyph;
    const int added = Thicken(drawn, static_cast<float>(pixels) * (isBold ? boldWeight : normalWeight));
    if (drawn->w < pageSize && drawn->h < pageSize) {
        // The extra pixel keeps a transparent gap between neighbours. A new page always has room,
        // as the picture is smaller than a page.
        if (pages.empty() || !pages.back()->Reserve(drawn->w + 1, drawn->h + 1)) {
            pages.push_back(std::make_unique<GlyphPage>());
            pages.back()->Reserve(drawn->w + 1, drawn->h + 1);
        }
        GlyphPage& page = *pages.back();
        SDL_Rect place{page.x, page.y, drawn->w, drawn->h};
        SDL_SetSurfaceBlendMode(drawn, SDL_BLENDMODE_NONE);
        SDL_BlitSurface(drawn, nullptr, page.pixels, &place);
        auto* plain = static_cast<TTF_Font*>(Face(0));
        int left = 0;
        if (!isDots) TTF_GlyphMetrics32(plain, WithoutForm(character), &left, nullptr, nullptr, nullptr, nullptr);
        const bool isQuote = isNarrow(character) && !isDots;
        // Moves a quotation mark's visible part to one margin after the pen, matching Measure():
        // with a margin of 2 and `left` 30, the offset is -28.
        left = isQuote ? Margin(plain) - left : std::min(left, 0);
        const int lowered = isQuote ? pixels / 14 : 0; // Chinese quotation marks are higher than Latin ones
        // Outline and thickening enlarge the picture on each side, so it starts that much earlier
        // and the outline stays centred behind the character.
        glyph = {static_cast<int>(pages.size()) - 1,
                 page.x,
                 page.y,
                 drawn->w,
                 drawn->h,
                 left - outline - added,
                 ascent - TTF_FontAscent(plain) - outline - added + lowered};
        page.x += drawn->w + 1;
        // After an upload `changedTop` is out of date, and the minimum below would keep it.
        if (page.changedBottom == 0) page.changedTop = place.y;
        page.changedTop = std::min(page.changedTop, place.y);
        page.changedBottom = std::max(page.changedBottom, place.y + place.h);
    }
    SDL_FreeSurface(drawn);
    return glyph;
}

SDL_Texture* Font::Page(int number)
{
    GlyphPage& page = *pages[static_cast<std::size_t>(number)];
    // The surface still has every character, so a new texture is filled from it without drawing
    // anything again.
    if (page.generation != Canvas::generation) {
        page.texture =
            SDL_CreateTexture(Canvas::renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, pageSize, pageSize);
        SDL_SetTextureBlendMode(page.texture, SDL_BLENDMODE_BLEND);
        page.generation = Canvas::generation;
        page.changedTop = 0;
        page.changedBottom = pageSize;
    }
    if (page.changedBottom > 0) {
        const SDL_Rect rows{0, page.changedTop, pageSize, page.changedBottom - page.changedTop};
        // SDL_UpdateTexture expects the address of the first pixel in `rows`, not of the whole
        // picture.
        const auto* pixels = static_cast<const char*>(page.pixels->pixels) + rows.y * page.pixels->pitch;
        SDL_UpdateTexture(page.texture, &rows, pixels, page.pixels->pitch);
        page.changedBottom = 0;
    }
    return page.texture;
}

void Font::Tidy()
{
    if (pages.size() <= mostPages) return;
    pages.clear();
    // These glyphs hold indices into the deleted pages. Faces and advances don't, so they stay.
    for (const auto& [size, font] : All()) font->glyphs.clear();
}
