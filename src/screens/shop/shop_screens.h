// Screens of the shop without code of their own: templates do everything. So far, only UIShopWindow has one.
#pragma once

#include "ui/ui_division.h"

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

// When this window closes, so do its tabs.
class UIShopEventWindow : public UIWindow {
    CLASS(UIShopEventWindow, UIWindow)
    void OnDisableSubRoutine() override;
};
