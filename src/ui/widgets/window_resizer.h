// Keeps a window within the part of the screen that the game may use. No screen uses it yet.
#pragma once

#include "engine/widgets/widget.h"

class UIWindowResizer : public Behaviour {
    CLASS(UIWindowResizer, Behaviour)

    static inline std::vector<UIWindowResizer*> buffer;    // all that are there
    static inline float topPadding = 0, bottomPadding = 0; // in pixels of the screen

    // Counted from the screen's upper left corner, in pixels, or with `sizeConverted` in units.
    void Resize(const Rect& rect, bool sizeConverted);
    // Keeps these paddings and resizes every window that is open.
    static void ResizeTest(float topPadding, float bottomPadding);

    void OnStart() override;
    void OnDestroy() override;

private:
    void Fit();
};
