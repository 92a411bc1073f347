// Asks whether the player wants to buy something, and shows the price.
//
//   auto* confirm = UI::Open<UIProductPurchaseConfirm>("Confirms");
//   confirm->Initialize(title, price, Bind<&UIStall::Buy>(this));
//   confirm->KeepWhile({this, [this] { return isOpen; }});
#pragma once

#include "core/asset_amounts.h"
#include "engine/callback.h"
#include "engine/widgets/label.h"
#include "screens/parts/asset_counter_ui.h"
#include "ui/ui_division.h"

#include <functional>

class UIProductPurchaseConfirm : public UIConfirm {
    CLASS(UIProductPurchaseConfirm, UIConfirm)
    FIELDS_OF(Super, productTitle, priceLabel, pricePreview, output)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<Label> productTitle;
    Ref<Label> output; // what the player gets, such as "Gold +2,800"; empty if the title says it
    // The price is either a text or an amount of an asset.
    Ref<Label> priceLabel;
    AssetCounterUI pricePreview;
    Callback<void()> callback;
    bool isClicked = false;

    void Initialize(const std::string& title, Callback<void()> whenAgreed);
    void Initialize(const std::string& title, const std::string& price, Callback<void()> whenAgreed);
    void Initialize(const std::string& title, const AssetRequirement& price, Callback<void()> whenAgreed);
    // Closes the question as soon as `isOffered` returns false or the owner of that callback is destroyed. Needed
    // because an offer may change or disappear while the question is open.
    void KeepWhile(Callback<bool()> isOffered);
    void OnUpdate() override;
    void OnClick_YES();
    void OnClick_NO();

private:
    std::function<bool()> isStillOffered = [] { return true; };
};
