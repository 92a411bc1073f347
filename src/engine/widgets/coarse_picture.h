// Draws panels with a lower resolution into a smaller texture, and then stretches that over the screen. Create one for
// each frame.
#pragma once

#include <SDL.h>

class CoarsePicture {
public:
    // Sets the resolution of what is drawn next, as a share of the screen's. If the last resolution was below 1, first
    // copies the texture to the screen.
    void Use(float wanted);

private:
    void Begin();
    void Show();

    float resolution = 1;
    SDL_Rect place{}; // the screen's place in the window, restored after drawing the texture
    // shared by all frames
    static inline SDL_Texture* picture = nullptr;
    static inline int generation = -1;
};
