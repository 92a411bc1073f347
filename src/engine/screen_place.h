// Where the screen lies in its window, or in the picture that is drawn without one: as large as it fits, in the middle.
#pragma once

#include <SDL.h>

class ScreenPlace {
public:
    static inline SDL_Rect drawn{0, 0, 1080, 1920}; // in pixels

    static void FitInto(int width, int height);
    // As large as the window is now.
    static void FitToWindow();
};
