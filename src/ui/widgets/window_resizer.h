// Keeps a window inside the part of the screen that the game may use. No screen uses it yet.
#pragma once

#include "engine/widgets/widget.h"

class UIWindowResizer : public Behaviour {
    CLASS(UIWindowResizer, Behaviour)

    static inline std::vector<UIWindowResizer*> buffer;    // all existing instances
    static inline float topPadding = 0, bottomPadding = 0; // in pixels

    // Moves and resizes the window. `rect` is measured from the screen's upper left corner, in pixels or, with
    // `sizeConverted`, in units.
    void Resize(const Rect& rect, bool sizeConverted);
    // Sets the paddings and resizes all windows.
    static void ResizeTest(float topPadding, float bottomPadding);

    void OnStart() override;
    void OnDestroy() override;

private:
    void Fit();
};
