/*
 * Scales the screen to fit an area, centres it there, and leaves the scale and the middle in
 * Canvas.
 */
#include "engine/screen_place.h"

#include "engine/screen.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/frame_renderer.h"

#include <algorithm>
#include <cmath>

void ScreenPlace::FitInto(int width, int height)
{
    // The tighter side decides: with a height of 1920 units, a picture of 1000 x 960 pixels gives
    // 0.5, so `drawn` is 540 x 960 at x = 230.
    const float pixelsPerUnit =
        std::min(static_cast<float>(width) / Screen::size.x, static_cast<float>(height) / Screen::size.y);
    drawn.w = std::max(1, static_cast<int>(std::lround(Screen::size.x * pixelsPerUnit)));
    drawn.h = std::max(1, static_cast<int>(std::lround(Screen::size.y * pixelsPerUnit)));
    drawn.x = (width - drawn.w) / 2;
    drawn.y = (height - drawn.h) / 2;
    Canvas::pixelsPerUnit = pixelsPerUnit;
    // Taken from the rounded rectangle, so that both agree.
    Canvas::middle = {static_cast<float>(drawn.x) + static_cast<float>(drawn.w) / 2,
                      static_cast<float>(drawn.y) + static_cast<float>(drawn.h) / 2};
}

void ScreenPlace::FitToWindow()
{
    // SDL3's software renderer notices that the window has another size only when it draws something.
    SDL_RenderClear(Canvas::renderer);
    SDL_RenderFlush(Canvas::renderer);
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(Canvas::renderer, &width, &height);
    FitInto(width, height);
    FrameRenderer::Forget();
}
