// The window and what is drawn in it. The screen is upright, 1080 units wide and 1920 high, or up to 2400 on a
// longer display, its origin in the middle, y upward; an interface object's world position is its place on it. It
// keeps the height of its first opening, from which templates measure. A window of other proportions shows the screen
// as large as it fits, with bars beside it.
#pragma once

#include "engine/event.h"
#include "engine/geometry.h"

#include <string>

class Screen {
public:
    static constexpr float shortest = 1920, longest = 2400;
    static inline Vector2 size{1080, shortest};
    static inline Rect area{-540, -shortest / 2, 1080, shortest};

    // Opens the game's window; false where there is no display. From then on each frame reads its
    // touches and keys and draws itself. Closing the window quits the application. Without the focus
    // the frame waits, unless the application runs in the background.
    static bool Open(const std::string& title);
    // Draws without a display, the same, and only when a picture is asked for. The size is in pixels.
    static void OpenHeadless(int width = 540, int height = 960);
    static void Close();
    static bool isOpen();
    static bool hasWindow();
    // Shows nothing but this text until the window is closed or tapped: for what no template can say any more.
    static void ShowAndWait(const std::string& text);

    // Frames do it themselves, but not without a display.
    static void Draw();
    // What is shown now, as a PNG file. False, with a line in the log, when it can't be written.
    static bool SavePicture(const std::string& path);

    // The drawn screen in pixels, without the bars.
    static int Width();
    static int Height();
    // For tests of code that fits itself to a device: Width and Height answer this until it is (0, 0).
    static inline Vector2 testSize{};

    // Shown where nothing else is.
    static inline Color ground{14 / 255.0f, 16 / 255.0f, 36 / 255.0f, 1};

private:
    static void ChooseHeight(int width, int height);
    static void ReadEvents();
    static void DrawAndPresent();
};
