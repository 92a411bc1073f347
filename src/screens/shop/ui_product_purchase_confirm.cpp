#include "screens/shop/ui_product_purchase_confirm.h"

#include "account/asset.h"
#include "common/ui_settings.h"
#include "screens/parts/ui_asset_icon.h"
#include "ui/ui.h"

DEFINE_CLASS(UIProductPurchaseConfirm)

void UIProductPurchaseConfirm::Initialize(const std::string& title, Operation<void()> whenAgreed)
{
    productTitle->text = title;
    priceLabel->object().SetActive(false);
    pricePreview.Deinitialize();
    callback = std::move(whenAgreed);
}

void UIProductPurchaseConfirm::Initialize(const std::string& title, const std::string& price,
                                          Operation<void()> whenAgreed)
{
    Initialize(title, std::move(whenAgreed));
    priceLabel->object().SetActive(true);
    priceLabel->text = price;
}

void UIProductPurchaseConfirm::Initialize(const std::string& title, const AssetRequirement& price,
                                          Operation<void()> whenAgreed)
{
    Initialize(title, std::move(whenAgreed));
    pricePreview.Initialize(price.model, price.amount);
    if (price.IsConsumable()) return;
    missingModel = price.model;
    if (pricePreview.amount) pricePreview.amount->color = UISettings::i->color.detailUnavailable;
    if (yesButton) yesButton->SetNormalSprite(UI::SPRITE_FORMAT_BUTTON_OFF);
}

void UIProductPurchaseConfirm::OnClick_YES()
{
    if (std::exchange(isClicked, true)) return;
    if (callback) callback(); // who can't pay is told what is missing
    UI::CloseUI(className);
    if (const Asset* missing = AssetExtension::ToAssetEntity(missingModel)) UIAssetDetailButton::Open(missing->SID());
}

void UIProductPurchaseConfirm::OnClick_NO()
{
    UI::CloseUI(className);
}
