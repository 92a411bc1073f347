// The altar: heroes are made of heroes, taken apart, or called for their fragments. Each of the three is a tab, which
// is a menu of its own and opens over the window.
#pragma once

#include "ui/ui_division.h"

class UIAlterWindow : public UIWindow {
    CLASS(UIAlterWindow, UIWindow)
    void OnDisableSubRoutine() override; // its tabs close with it
};
