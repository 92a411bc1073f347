// Reads a window's events: fingers, mouse, keys, its size and its focus.
#pragma once

struct SDL_Window;

class WindowEvents {
public:
    // Passes on all events since the last call. If the window has lost the focus, waits until it gets it back, unless
    // the application runs in the background.
    static void Read(SDL_Window* window);
};
