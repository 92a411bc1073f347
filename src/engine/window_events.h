// What a window tells of fingers, mouse, keys, its size and its focus.
#pragma once

struct SDL_Window;

class WindowEvents {
public:
    // Hands on all that has happened since the last call. Without the focus it waits, unless the application runs in
    // the background.
    static void Read(SDL_Window* window);
};
