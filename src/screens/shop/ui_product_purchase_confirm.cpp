/*
 * Asks a question with a price and runs the callback at most once, if the player agrees while the
 * offer still stands.
 */
#include "screens/shop/ui_product_purchase_confirm.h"

#include "ui/ui.h"

DEFINE_CLASS(UIProductPurchaseConfirm)

void UIProductPurchaseConfirm::Initialize(const std::string& title, Callback<void()> whenAgreed)
{
    productTitle->text = title;
    // Clears both kinds of price. The other overloads call this first and then show their own.
    priceLabel->object().SetActive(false);
    pricePreview.Deinitialize();
    callback = std::move(whenAgreed);
}

void UIProductPurchaseConfirm::Initialize(const std::string& title, const std::string& price,
                                          Callback<void()> whenAgreed)
{
    Initialize(title, std::move(whenAgreed));
    priceLabel->object().SetActive(true);
    priceLabel->text = price;
}

void UIProductPurchaseConfirm::Initialize(const std::string& title, const AssetRequirement& price,
                                          Callback<void()> whenAgreed)
{
    Initialize(title, std::move(whenAgreed));
    pricePreview.Initialize(price.model, price.amount);
}

void UIProductPurchaseConfirm::KeepWhile(Callback<bool()> isOffered)
{
    // A destroyed owner makes the callback false, which counts as withdrawn.
    isStillOffered = [isOffered] { return isOffered && isOffered(); };
}

void UIProductPurchaseConfirm::OnUpdate()
{
    if (!isStillOffered()) OnClick_NO();
}

void UIProductPurchaseConfirm::OnClick_YES()
{
    // Later clicks stop here, so a double tap can't buy twice.
    if (std::exchange(isClicked, true)) return;
    // The condition may have changed since the last update.
    if (callback && isStillOffered()) callback();
    UI::CloseUI(className);
}

void UIProductPurchaseConfirm::OnClick_NO()
{
    UI::CloseUI(className);
}
