/*
 * Redirects drawing into a smaller texture and back: Use() first stretches what the texture holds
 * over the screen, so a frame has to finish with Use(1) to show its last texture.
 */
#include "engine/widgets/coarse_picture.h"

#include "engine/screen_place.h"
#include "engine/widgets/canvas.h"

#include <algorithm>

void CoarsePicture::Use(float wanted)
{
    if (wanted == resolution) return;
    if (resolution < 1) Show();
    resolution = wanted;
    if (resolution < 1) Begin();
}

void CoarsePicture::Begin()
{
    place = ScreenPlace::drawn;
    const int width = std::max(1, static_cast<int>(static_cast<float>(place.w) * resolution));
    const int height = std::max(1, static_cast<int>(static_cast<float>(place.h) * resolution));
    int oldWidth = 0, oldHeight = 0;
    // A texture of an earlier renderer is gone already, so it's neither measured nor destroyed.
    // Its size stays 0, which leads to a new one.
    if (generation == Canvas::generation) SDL_QueryTexture(picture, nullptr, nullptr, &oldWidth, &oldHeight);
    if (oldWidth != width || oldHeight != height) {
        if (generation == Canvas::generation) SDL_DestroyTexture(picture);
        picture =
            SDL_CreateTexture(Canvas::renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
        generation = Canvas::generation;
    }
    SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_BLEND);
    SDL_SetRenderTarget(Canvas::renderer, picture);
    // Transparent, so that Show() leaves the screen as it is where nothing gets drawn.
    SDL_SetRenderDrawColor(Canvas::renderer, 0, 0, 0, 0);
    SDL_RenderClear(Canvas::renderer);
    ScreenPlace::FitInto(width, height);
}

void CoarsePicture::Show()
{
    SDL_SetRenderTarget(Canvas::renderer, nullptr);
    // Takes the margins as equal on both sides: with x = 100 and w = 800, the full width is 1000.
    ScreenPlace::FitInto(2 * place.x + place.w, 2 * place.y + place.h);
    SDL_RenderSetClipRect(Canvas::renderer, nullptr);
    SDL_RenderCopy(Canvas::renderer, picture, nullptr, &place);
}
