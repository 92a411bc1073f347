// Whether the player wants to buy something, and what it costs him. When he can't pay it, "yes" is grey and leads to
// where he gets what is missing.
//
//   UI::Open<UIProductPurchaseConfirm>("Confirms")->Initialize(title, price, Bind<&UIStall::Buy>(this));
#pragma once

#include "core/asset_amounts.h"
#include "platform/operation.h"
#include "platform/widgets/button.h"
#include "platform/widgets/label.h"
#include "screens/parts/asset_counter_ui.h"
#include "ui/ui_division.h"

class UIProductPurchaseConfirm : public UIConfirm {
    CLASS(UIProductPurchaseConfirm, UIConfirm)
    FIELDS_OF(Super, productTitle, priceLabel, pricePreview, yesButton)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<Label> productTitle;
    Ref<Label> priceLabel;       // a price in words
    AssetCounterUI pricePreview; // or an amount of an asset
    Ref<Button> yesButton;
    Operation<void()> callback;
    bool isClicked = false;

    void Initialize(const std::string& title, Operation<void()> whenAgreed);
    void Initialize(const std::string& title, const std::string& price, Operation<void()> whenAgreed);
    void Initialize(const std::string& title, const AssetRequirement& price, Operation<void()> whenAgreed);
    void OnClick_YES();
    void OnClick_NO();

private:
    AssetRequirement fee; // none when it isn't paid with an asset
};
