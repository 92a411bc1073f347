// The altar. It has three tabs, where the player creates a hero from other heroes, salvages heroes, or gets heroes for
// fragments. Each tab is a menu of its own, and opens above the window.
#pragma once

#include "ui/ui_division.h"

class UIAlterWindow : public UIWindow {
    CLASS(UIAlterWindow, UIWindow)
    void OnDisableSubRoutine() override; // closes the tabs
};
