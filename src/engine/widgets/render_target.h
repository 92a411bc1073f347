// Directs SDL's drawing into a texture until the end of the scope, then restores the former target and clip.
#pragma once

#include "engine/widgets/canvas.h"

#include <SDL.h>

class RenderTarget {
public:
    explicit RenderTarget(SDL_Texture* texture) : before(SDL_GetRenderTarget(Canvas::renderer))
    {
        SDL_RenderGetClipRect(Canvas::renderer, &clip);
        SDL_SetRenderTarget(Canvas::renderer, texture);
    }
    ~RenderTarget()
    {
        SDL_SetRenderTarget(Canvas::renderer, before);
        SDL_RenderSetClipRect(Canvas::renderer, &clip);
    }
    RenderTarget(const RenderTarget&) = delete;
    RenderTarget& operator=(const RenderTarget&) = delete;

private:
    SDL_Texture* before;
    SDL_Rect clip{};
};
