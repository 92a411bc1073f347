// Turns pictures where no graphics card does. SDL would first make a turned picture of the whole, however little of it
// shows; this makes only what shows.
#pragma once

#include <SDL.h>

class TurnedPicture {
public:
    // For textures that never change. As SDL_RenderCopyExF about the middle, within `visible`.
    static void Paint(SDL_Texture* texture, const SDL_Rect& from, const SDL_FRect& to, double angle, int flip,
                      const SDL_Rect& visible);
    // What was kept of a texture that goes.
    static void Forget(SDL_Texture* texture);
};
