/*
 * Draws characters on demand into shared pages of pixels and hands the pages out as textures. Each
 * pixel size has one Font, which caches its faces, advances and glyphs; a glyph holds its page
 * number and its place there. Find draws into a page's surface, and Page later uploads the changed
 * rows, so a glyph must be found before its page is asked for. Tidy drops pages and glyphs
 * together, after which glyphs and page numbers obtained earlier no longer hold.
 */
#include "platform/font.h"

#include "platform/log.h"
#include "platform/resources.h"
#include "platform/widgets/canvas.h"

#include <SDL.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace {
constexpr int pageSize = 1024, mostPages = 16;

// White characters on nothing, row below row.
struct GlyphPage {
    SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormat(0, pageSize, pageSize, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Texture* texture = nullptr;
    // The Canvas::generation in which the texture was made; when it differs from the current one,
    // Page makes a new texture.
    int generation = -1;
    int changedTop = 0, changedBottom = 0; // rows the texture doesn't know yet
    int x = 0, y = 0, rowHeight = 0;       // where the next one goes

    // Transparent but white, so that filtering at a glyph's edge doesn't mix in black.
    GlyphPage() { SDL_FillRect(pixels, nullptr, 0x00ffffff); }
    ~GlyphPage()
    {
        if (texture && generation == Canvas::generation) SDL_DestroyTexture(texture);
        SDL_FreeSurface(pixels);
    }
    // Finds room at x and y but doesn't move x on; Draw does that once the glyph is in place. At x
    // = 1000 a width of 30 would end at 1030, so a new row begins. False means that the page is
    // full.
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

// A typeface that ships with the game goes before Debian's. It is read once for all sizes.
const std::string& Typeface()
{
    // Never freed: the sizes read from it until they go.
    static const std::string& data = *new std::string([] {
        for (const std::string& path : {Resources::Folder() + "/Fonts/Emberwall.ttf",
                                        std::string("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")})
            if (std::ifstream file(path, std::ios::binary); file) {
                std::string data(std::filesystem::file_size(path), '\0');
                file.read(data.data(), static_cast<std::streamsize>(data.size()));
                return data;
            }
        Log::Error("No typeface: install the package fonts-wqy-microhei");
        return std::string();
    }());
    return data;
}
}

std::map<int, std::unique_ptr<Font>>& Font::All()
{
    static std::map<int, std::unique_ptr<Font>> fonts;
    return fonts;
}

Font& Font::OfSize(int pixels)
{
    pixels = std::clamp(pixels, 4, 400);
    auto& font = All()[pixels];
    if (!font) font.reset(new Font(pixels));
    return *font;
}

Font::Font(int pixels) : pixels(pixels), lineHeight(pixels * 5 / 4), ascent(pixels)
{
    if (auto* face = static_cast<TTF_Font*>(Face(0))) {
        // Lines are at least 5/4 of the size high, and half the extra height goes above the text.
        // With size 20, skip and height 23 and face ascent 18, the line is 25 high and the ascent
        // 18 + 1 = 19.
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
    // The outline is a setting of the face, so each width gets its own. A failure is kept as null,
    // so it isn't tried and logged again for every character.
    const auto [place, isNew] = faces.try_emplace(outline, nullptr);
    if (isNew && !Typeface().empty()) {
        if (!TTF_WasInit()) TTF_Init();
        SDL_RWops* data = SDL_RWFromConstMem(Typeface().data(), static_cast<int>(Typeface().size()));
        // The 1 makes the face close `data` itself, also when opening fails.
        TTF_Font* face = TTF_OpenFontRW(data, 1, pixels);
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
    // Half the size serves as the advance when there is no face.
    const auto [place, isNew] = advances.try_emplace(character, pixels / 2);
    if (isNew)
        if (auto* face = static_cast<TTF_Font*>(Face(0)))
            TTF_GlyphMetrics32(face, character, nullptr, nullptr, nullptr, nullptr, &place->second);
    return place->second;
}

const Glyph& Font::Find(char32_t character, int outline)
{
    // The outline fills the upper 32 bits and the character the lower, so one letter with two
    // outlines makes two glyphs.
    const auto [place, isNew] = glyphs.try_emplace(static_cast<std::uint64_t>(outline) << 32 | character);
    if (isNew) place->second = Draw(character, outline);
    return place->second;
}

Glyph Font::Draw(char32_t character, int outline)
{
    Glyph glyph;
    auto* face = static_cast<TTF_Font*>(Face(outline));
    if (!face || character == ' ') return glyph;
    SDL_Surface* drawn = TTF_RenderGlyph32_Blended(face, character, {255, 255, 255, 255});
    if (!drawn) return glyph;
    // Strictly smaller, because a pixel is added as a gap to the neighbours: 1023 + 1 just fits,
    // so a fresh page has room for whatever passes here.
    if (drawn->w < pageSize && drawn->h < pageSize) {
        if (pages.empty() || !pages.back()->Reserve(drawn->w + 1, drawn->h + 1)) {
            pages.push_back(std::make_unique<GlyphPage>());
            pages.back()->Reserve(drawn->w + 1, drawn->h + 1);
        }
        GlyphPage& page = *pages.back();
        SDL_Rect place{page.x, page.y, drawn->w, drawn->h};
        // Copies colour and alpha as they are instead of blending them with the transparent page.
        SDL_SetSurfaceBlendMode(drawn, SDL_BLENDMODE_NONE);
        SDL_BlitSurface(drawn, nullptr, page.pixels, &place);
        int left = 0;
        TTF_GlyphMetrics32(face, character, &left, nullptr, nullptr, nullptr, nullptr);
        glyph = {static_cast<int>(pages.size()) - 1,
                 page.x,
                 page.y,
                 drawn->w,
                 drawn->h,
                 std::min(left, 0) - outline,
                 ascent - TTF_FontAscent(static_cast<TTF_Font*>(Face(0))) - outline};
        page.x += drawn->w + 1;
        // A bottom of 0 means that nothing waits for upload, so the old top no longer counts.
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
    // The surface outlives the texture, so a new texture is filled again from all of its rows.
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
        const auto* pixels = static_cast<const char*>(page.pixels->pixels) + rows.y * page.pixels->pitch;
        SDL_UpdateTexture(page.texture, &rows, pixels, page.pixels->pitch);
        page.changedBottom = 0;
    }
    return page.texture;
}

void Font::Tidy()
{
    // Glyphs refer to pages by number, so single pages can't go: the seventeenth page clears them
    // all, and characters are drawn anew when next needed.
    if (pages.size() <= mostPages) return;
    pages.clear();
    for (const auto& [size, font] : All()) font->glyphs.clear();
}
