// Draws rotated pictures for SDL's software renderer. SDL would rotate the whole picture, however little of it is
// visible; this only rotates the visible part.
#pragma once

#include <SDL.h>

class TurnedPicture {
public:
    // Works like SDL_RenderCopyExF with rotation around the middle, but only paints within `visible`. The texture's
    // pixels are cached, so it must never change.
    static void Paint(SDL_Texture* texture, const SDL_Rect& from, const SDL_FRect& to, double angle, int flip,
                      const SDL_Rect& visible);
    // Drops the cached pixels of a texture. Call it before the texture is destroyed.
    static void Forget(SDL_Texture* texture);
};
