// Where the screen is drawn in its window or picture: in the middle, as large as possible.
#pragma once

#include <SDL.h>

class ScreenPlace {
public:
    static inline SDL_Rect drawn{0, 0, 1080, 1920}; // in pixels

    // Fit the screen into an area of this size, in pixels, or into the window's current size.
    static void FitInto(int width, int height);
    static void FitToWindow();
};
