// Screens without code of their own: their templates do everything. Dispatches have no effect in the game yet, so their
// two screens have no templates.
#pragma once

#include "ui/ui_division.h"

class UISystemMessageWarning : public UIWarning {
    CLASS(UISystemMessageWarning, UIWarning)
};
class UIDispatchModule : public UIModule {
    CLASS(UIDispatchModule, UIModule)
};
class UIDispatchWindow : public UIWindow {
    CLASS(UIDispatchWindow, UIWindow)
};
