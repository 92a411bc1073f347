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
    fee = price;
    pricePreview.Initialize(fee.model, fee.amount);
    if (fee.IsConsumable()) return;
    if (pricePreview.amount) pricePreview.amount->color = UISettings::i->color.detailUnavailable;
    if (yesButton) yesButton->SetNormalSprite(UI::SPRITE_FORMAT_BUTTON_OFF);
}

void UIProductPurchaseConfirm::OnClick_YES()
{
    if (std::exchange(isClicked, true)) return;
    const Asset* missing = fee.IsConsumable() ? nullptr : AssetExtension::ToAssetEntity(fee.model);
    if (callback) callback(); // tells him, too, what he can't pay
    UI::CloseUI(className);
    if (missing) UIAssetDetailButton::Open(missing->SID());
}

void UIProductPurchaseConfirm::OnClick_NO()
{
    UI::CloseUI(className);
}
