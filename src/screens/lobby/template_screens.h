// Screens without code of their own: their templates do everything.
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
