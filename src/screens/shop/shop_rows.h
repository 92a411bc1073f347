// The rows of the shop's tabs. There is a class for each kind of product: chests with heroes or equipment, currencies,
// a higher limit of stage tickets, and subscriptions.
#pragma once

#include "common/time_controller.h"
#include "core/dates.h"
#include "engine/widgets/button.h"
#include "screens/shop/ui_shop_tab.h"

// Sells chests that open immediately after the purchase, one or ten at a time. Depending on the template, the player
// also gets a free chest whenever the product's free stock has refilled, or a chest for a video whenever `countdown`
// has ended.
class UIShopChestProduct : public UIProductInstance {
    CLASS(UIShopChestProduct, UIProductInstance)
    FIELDS_OF(Super, feeUI, timer, normalPurchaseButton, freePurchaseButton, freeVoidBtn, freeVoidtimer, countdown,
              video, freeText)
    HANDLERS(OnClick_PurchaseButton_01, OnClick_PurchaseButton_10, OnClick_PurchaseButton_01_Free,
             OnClickFree_PurchaseButton_01)

    std::vector<AssetCounterUI> feeUI;                         // prices of one chest and of ten
    Ref<Label> timer;                                          // time until the stock refills
    Ref<SceneObject> normalPurchaseButton, freePurchaseButton; // shown while a chest costs a fee, and while it is free
    Ref<Button> freeVoidBtn;                                   // gives a chest for a video
    Ref<Label> freeVoidtimer;
    TimeCtrlKey countdown = TimeCtrlKey::None;
    std::string video;    // purpose of the video, for statistics
    std::string freeText; // translation term of a text such as "Free"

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

// Sells an amount of an asset, such as gold or stage tickets, for diamonds or for a video.
class UIShopCurrencyProduct : public UIProductInstance {
    CLASS(UIShopCurrencyProduct, UIProductInstance)
    FIELDS_OF(Super, productPreview, price, timer, stock, videoButton)
    HANDLERS(OnClick_PurchaseButton)

    AssetCounterUI productPreview; // the amount that a purchase gives now
    AssetCounterUI price;          // missing if the player pays by watching a video
    Ref<Label> timer;              // time until the stock refills
    Ref<Label> stock;
    Ref<Button> videoButton; // grey while the stock is empty

    void OnStartSubRoutine() override;
    void OnRefresh() override;
    void OnClick_PurchaseButton();

private:
    std::int64_t Amount() const;
    void RefreshRestockTimer();
};

// Raises the number of stage tickets that the player can hold.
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

// Sells a subscription, and shows how long the player still has it.
class UISubscriptionProduct : public UIProductInstance {
    CLASS(UISubscriptionProduct, UIProductInstance)
    FIELDS_OF(Super, timer, expireLabel, price)
    HANDLERS(OnClick_PurchaseButton)

    Ref<Label> timer;       // remaining time
    Ref<Label> expireLabel; // replaces `timer` while the player doesn't have the subscription
    AssetCounterUI price;

    void OnRefresh() override;
    void OnUpdate() override;
    void OnClick_PurchaseButton();
};

// The tab with the subscriptions. In development builds, a button gives the player all of them.
class UIShopPremiumTab : public UIShopCategoryTab {
    CLASS(UIShopPremiumTab, UIShopCategoryTab)
    FIELDS_OF(Super, debugSubscriptionButton)
    HANDLERS(DebugSubscription)

    Ref<SceneObject> debugSubscriptionButton;

    void OnEnableSubRoutine() override;
    void DebugSubscription();
};
