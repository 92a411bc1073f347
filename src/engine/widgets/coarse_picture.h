// What panels of a lower resolution show is drawn into a smaller picture, which then covers the screen. One lives
// while a frame is drawn.
#pragma once

#include <SDL.h>

class CoarsePicture {
public:
    // The resolution of what is drawn next: a share of the screen's.
    void Use(float wanted);

private:
    void Begin();
    void Show();

    float resolution = 1;
    bool isLowest = true; // nothing was drawn before the picture
    SDL_Rect place{};     // the screen's, while the picture is drawn
    // Kept from frame to frame.
    static inline SDL_Texture* picture = nullptr;
    static inline int generation = -1;
};
