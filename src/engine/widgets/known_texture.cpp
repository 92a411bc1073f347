/*
 * Finds the opaque and the one-coloured area of a texture's pixels, and swaps a steadily tinted
 * texture for a ready copy. One map holds the results under a number stored in the texture itself.
 * Examine() must fill it before Find() or Tinted() have anything to offer, and Forget() needs the
 * texture alive to read its number.
 */
#include "engine/widgets/known_texture.h"

#include "engine/widgets/render_target.h"

#include <unordered_map>

namespace {
std::unordered_map<std::uintptr_t, KnownTexture> textures; // the keys come from NumberOf()

// Returns a large rectangle in which `counts` is true for all pixels. It contains the middle, and grows from there by
// one row up and one row down at a time.
template <class Condition>
SDL_Rect FindPart(const SDL_Surface& pixels, const Condition& counts)
{
    const auto isPart = [&](int x, int y) {
        return counts(reinterpret_cast<const Uint32*>(static_cast<char*>(pixels.pixels) + y * pixels.pitch)[x]);
    };
    SDL_Rect best{};
    int left = 0, right = pixels.w;
    // A height of 4 starts with rows 1 and 2, a height of 5 with row 2 twice, so both ends leave
    // the surface together.
    for (int top = (pixels.h - 1) / 2, bottom = pixels.h / 2; top >= 0; --top, ++bottom) {
        for (const int y : {top, bottom}) {
            // Each row can only narrow the span of the rows before it, which keeps the area a
            // rectangle.
            int first = pixels.w / 2, end = first;
            while (first > left && isPart(first - 1, y)) --first;
            while (end < right && isPart(end, y)) ++end;
            left = first, right = end;
        }
        if (left == right) break;
        const SDL_Rect part{left, top, right - left, bottom - top + 1};
        // More rows may cost too much width: 10 by 2 pixels beat 4 by 4.
        if (part.w * part.h > best.w * best.h) best = part;
    }
    return best;
}
}

std::uintptr_t KnownTexture::NumberOf(SDL_Texture* texture)
{
    static std::uintptr_t last = 0;
    if (!texture) return 0;
    // Numbers start at 1, so null user data means that the texture has none yet.
    if (!SDL_GetTextureUserData(texture)) SDL_SetTextureUserData(texture, reinterpret_cast<void*>(++last));
    return reinterpret_cast<std::uintptr_t>(SDL_GetTextureUserData(texture));
}

void KnownTexture::Examine(SDL_Texture* texture, const SDL_Surface& pixels)
{
    const SDL_PixelFormat& format = *pixels.format;
    if (format.BytesPerPixel != 4) return;
    KnownTexture known;
    // In a format without alpha the mask is 0, and each pixel counts as opaque.
    known.solid = FindPart(pixels, [&](Uint32 pixel) { return (pixel & format.Amask) == format.Amask; });
    const auto* row = static_cast<const char*>(pixels.pixels) + pixels.h / 2 * pixels.pitch;
    const Uint32 middle = reinterpret_cast<const Uint32*>(row)[pixels.w / 2];
    known.plain = FindPart(pixels, [&](Uint32 pixel) { return pixel == middle; });
    SDL_GetRGBA(middle, &format, &known.colour.r, &known.colour.g, &known.colour.b, &known.colour.a);
    textures[NumberOf(texture)] = known;
}

KnownTexture* KnownTexture::Find(SDL_Texture* texture)
{
    const auto found = textures.find(NumberOf(texture));
    return found == textures.end() ? nullptr : &found->second;
}

void KnownTexture::Forget(SDL_Texture* texture)
{
    const KnownTexture* known = Find(texture);
    if (!known) return;
    if (known->tinted) SDL_DestroyTexture(known->tinted);
    textures.erase(NumberOf(texture));
}

SDL_Texture* KnownTexture::Tinted(SDL_Texture* texture, SDL_Color tint, int frame)
{
    KnownTexture* known = Find(texture);
    if (!known || (tint.r & tint.g & tint.b) == 255) return texture;
    if (known->tint.r != tint.r || known->tint.g != tint.g || known->tint.b != tint.b) {
        if (known->tinted) SDL_DestroyTexture(known->tinted);
        known->tinted = nullptr;
        known->tint = tint;
        known->tintedSince = frame;
    }
    // A tint new in frame 7 gets its copy in frame 8 at the earliest, so one that changes every
    // frame never costs a copy.
    if (!known->tinted && known->tintedSince < frame) {
        int width = 0, height = 0;
        SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
        known->tinted =
            SDL_CreateTexture(Canvas::renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
        SDL_SetTextureBlendMode(known->tinted, SDL_BLENDMODE_NONE);
        const RenderTarget target(known->tinted);
        // SDL applies the tint set on the texture itself, so that must already equal `tint`.
        SDL_RenderCopy(Canvas::renderer, texture, nullptr, nullptr);
    }
    return known->tinted ? known->tinted : texture;
}
