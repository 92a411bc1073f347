// Screens whose templates do it all: of these the code knows only the kind.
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
