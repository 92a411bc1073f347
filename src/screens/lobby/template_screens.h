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
class UIShopWindow : public UIWindow {
    CLASS(UIShopWindow, UIWindow)
};
class UIShopAssetTab : public UIModule {
    CLASS(UIShopAssetTab, UIModule)
};
class UIShopSummonTab : public UIModule {
    CLASS(UIShopSummonTab, UIModule)
};
class UIShopEventItemTab : public UIModule {
    CLASS(UIShopEventItemTab, UIModule)
};
class UIShopEventLoginTab : public UIModule {
    CLASS(UIShopEventLoginTab, UIModule)
};
class UIShopEventPremiumTab : public UIModule {
    CLASS(UIShopEventPremiumTab, UIModule)
};
class UIShopEventUnitTab : public UIModule {
    CLASS(UIShopEventUnitTab, UIModule)
};

// Its pages go with it.
class UIShopEventWindow : public UIWindow {
    CLASS(UIShopEventWindow, UIWindow)
    void OnDisableSubRoutine() override;
};
