// The rows of the shop's pages: chests with heroes or equipment, currencies, subscriptions, and a larger torch rack.
#pragma once

#include "common/time_controller.h"
#include "core/dates.h"
#include "engine/widgets/button.h"
#include "screens/shop/ui_shop_tab.h"

// Opened at once: one or ten for a price, one for free when the product has a free stock, and one for a video whenever
// its countdown has ended.
class UIShopChestProduct : public UIProductInstance {
    CLASS(UIShopChestProduct, UIProductInstance)
    FIELDS_OF(Super, feeUI, timer, normalPurchaseButton, freePurchaseButton, freeVoidBtn, freeVoidtimer, countdown,
              video, freeText)
    HANDLERS(OnClick_PurchaseButton_01, OnClick_PurchaseButton_10, OnClick_PurchaseButton_01_Free,
             OnClickFree_PurchaseButton_01)

    std::vector<AssetCounterUI> feeUI;                         // of one and of ten
    Ref<Label> timer;                                          // until the next (free) stock
    Ref<SceneObject> normalPurchaseButton, freePurchaseButton; // the second takes the first one's place
    Ref<Button> freeVoidBtn;                                   // for a video
    Ref<Label> freeVoidtimer;
    TimeCtrlKey countdown = TimeCtrlKey::None;
    std::string video;    // what it is watched for
    std::string freeText; // a term that says that it costs nothing

    void OnStartSubRoutine() override;
    void OnRefresh() override;
    void OnClick_PurchaseButton_01() { Purchase(1); }
    void OnClick_PurchaseButton_10() { Purchase(10); }
    void OnClick_PurchaseButton_01_Free();
    void OnClickFree_PurchaseButton_01();

protected:
    const Storage* store() const override;

private:
    std::string Question(int count) const;
    void Purchase(int count);
    void ShowCountdown(int seconds);
    void RefreshTimer();
};

// An amount of a currency, for gems or for a video.
class UIShopCurrencyProduct : public UIProductInstance {
    CLASS(UIShopCurrencyProduct, UIProductInstance)
    FIELDS_OF(Super, productPreview, price, timer, stock, videoButton)
    HANDLERS(OnClick_PurchaseButton)

    AssetCounterUI productPreview; // how much it gives now
    AssetCounterUI price;          // none for a video
    Ref<Label> timer;              // until there is one more
    Ref<Label> stock;
    Ref<Button> videoButton; // grey while nothing is in stock

    void OnStartSubRoutine() override;
    void OnRefresh() override;
    void OnClick_PurchaseButton();

private:
    std::int64_t Amount() const;
    void RefreshRestockTimer();
};

// Makes room for more torches.
class UITicketMaxUpProduct : public UIProductInstance {
    CLASS(UITicketMaxUpProduct, UIProductInstance)
    FIELDS_OF(Super, button, buttonLabel)
    HANDLERS(OnClick_RequestStageTicketMaxLevelUpButton)

    Ref<Button> button;
    Ref<Label> buttonLabel;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { OnRefresh(); }
    void OnRefresh() override;
    void OnClick_RequestStageTicketMaxLevelUpButton();
};

// A comfort for some days, and how long the player still has it.
class UISubscriptionProduct : public UIProductInstance {
    CLASS(UISubscriptionProduct, UIProductInstance)
    FIELDS_OF(Super, timer, expireLabel, price)
    HANDLERS(OnClick_PurchaseButton)

    Ref<Label> timer, expireLabel; // the second while it doesn't run
    AssetCounterUI price;

    void OnRefresh() override;
    void OnUpdate() override;
    void OnClick_PurchaseButton();
};

// The page of subscriptions. In development builds a button gives them all.
class UIShopPremiumTab : public UIShopCategoryTab {
    CLASS(UIShopPremiumTab, UIShopCategoryTab)
    FIELDS_OF(Super, debugSubscriptionButton)
    HANDLERS(DebugSubscription)

    Ref<SceneObject> debugSubscriptionButton;

    void OnEnableSubRoutine() override;
    void DebugSubscription();
};
