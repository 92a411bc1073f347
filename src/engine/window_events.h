// Reads a window's events: fingers, mouse, keys, its size and its focus.
#pragma once

struct SDL_Window;

class WindowEvents {
public:
    // Handles all events since the last call, and passes touches and keys to Input. If the window has lost the focus,
    // pauses the game and only returns when the player comes back or quits, unless the application runs in the
    // background.
    static void Read(SDL_Window* window);
};
