// What FrameRenderer knows about a texture that was made from pixels. It uses that to skip what the texture hides and
// to paint the texture faster.
#pragma once

#include <SDL.h>

#include <cstdint>

class KnownTexture {
public:
    // Both rectangles contain the middle of the texture.
    SDL_Rect solid{};   // an area in which the texture is opaque
    SDL_Rect plain{};   // an area in which all pixels have the same colour
    SDL_Color colour{}; // the colour of `plain`

    static void Examine(SDL_Texture* texture, const SDL_Surface& pixels);
    // Returns `nullptr` if Examine() wasn't called for the texture.
    static KnownTexture* Find(SDL_Texture* texture);
    // Call it before the texture is destroyed.
    static void Forget(SDL_Texture* texture);

    // Returns a number that identifies the texture. Its address doesn't: a new texture may get the address of a
    // destroyed one.
    static std::uintptr_t NumberOf(SDL_Texture* texture);

    // Returns a tinted copy of an opaque texture if the tint has stayed the same since an earlier frame, such as the
    // tint of a battlefield at night: SDL's software renderer copies several times faster than it tints. Otherwise
    // returns the texture itself.
    static SDL_Texture* Tinted(SDL_Texture* texture, SDL_Color tint, int frame);

private:
    SDL_Color tint{255, 255, 255, 255}; // the tint with which the texture was last painted
    int tintedSince = 0;                // the first frame with that tint
    SDL_Texture* tinted = nullptr;      // the copy in that tint
};
