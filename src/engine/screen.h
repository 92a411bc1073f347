// The window and the screen that is drawn in it. The screen is 1080 units wide and between 1920 and 2400 units high.
// Its origin is in the middle, y points upward, and the world position of an interface object is its place on the
// screen. The size of the first window or picture decides the height, which then stays the same, since templates are
// laid out for it. In a window of other proportions, the screen is as large as possible, with empty bars on two sides.
#pragma once

#include "engine/event.h"
#include "engine/geometry.h"

#include <string>

class Screen {
public:
    static constexpr float shortest = 1920, longest = 2400; // possible heights, in units
    static inline Vector2 size{1080, shortest};
    static inline Rect area{-540, -shortest / 2, 1080, shortest};

    // Opens the game's window. Returns false if that's impossible, for example without a display. The frame loop then
    // reads the window's input and draws the screen. It stops while the window doesn't have the focus, unless the
    // application runs in the background.
    static bool Open(const std::string& title);
    // Prepares drawing into a picture of this size in pixels, without a window. The frame loop doesn't draw it: call
    // Draw() or SavePicture().
    static void OpenHeadless(int width = 540, int height = 960);
    static void Close();
    static bool isOpen(); // with or without a window
    static bool hasWindow();
    // Shows only this text until the player taps it away or ends the game by closing the window. Returns whether they
    // tapped. For errors after which templates may not work, and for the end of the game. Does nothing without a
    // window.
    static bool ShowAndWait(const std::string& text);

    static void Draw();
    static void DrawAndPresent(); // draws the screen and shows it in the window
    // Draws the screen and saves it as a PNG file. Returns false and logs an error if that fails.
    static bool SavePicture(const std::string& path);

    // Return the size of the screen in pixels, without the bars.
    static int Width();
    static int Height();
    static inline Vector2 testSize{}; // if set, Width() and Height() return it instead

    static inline Color ground{14 / 255.0f, 16 / 255.0f, 36 / 255.0f, 1}; // behind everything, and in the bars

private:
    static void ChooseHeight(int width, int height);
    static void ReadEvents();
};
