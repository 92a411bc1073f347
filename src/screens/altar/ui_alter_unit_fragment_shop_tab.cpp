/*
 * Offers heroes as products, shows the price of the selected one next to what the player owns, and
 * requests the purchase. Every change of selection goes through Select(), which redraws the list,
 * preview, price slot and button; `nullptr` clears them. The selection is also cleared when a
 * purchase ends, whether confirmed or aborted. The list takes only products for which HeroOf()
 * finds a hero, and sorting and filtering depend on this, since they dereference its result
 * unchecked.
 */
#include "screens/altar/ui_alter_unit_fragment_shop_tab.h"

#include "account/asset.h"
#include "account/sort_keys.h"
#include "account/storages.h"
#include "common/translation.h"
#include "events/events.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "screens/parts/ui_asset_icon.h"
#include "shop/product.h"
#include "ui/ui_notice.h"
#include "ui/widgets/amount_label.h"
#include "units/unit_table.h"

DEFINE_CLASS(UIHeroProductIcon)
DEFINE_CLASS(UIAlterUnitFragmentShopTab)
DEFINE_CLASS(UIAlterUnitFragmentShopTab_List_ProductIcon)

UnitReference* UIHeroProductIcon::HeroOf(const Product& product)
{
    return UnitTable::Find(product.reference->output.model, product.reference->output.grade);
}

bool UIHeroProductIcon::ShowPrice(const Product& product, Label* counter)
{
    // This is the price of a single purchase. Without a price or a matching asset, the label keeps
    // its old text and the result is false.
    const AssetRequirement* price = product.GetCurrentPrice(1);
    const Asset* asset = price ? AssetExtension::ToAssetEntity(price->model) : nullptr;
    if (!asset) return false;
    if (counter)
        AmountLabelExtensions::SetAvailableAmountFormat(*counter, "{0}/{1}", asset->currentAmount(), price->amount,
                                                        asset->format(), std::int64_t{1000}, price->IsConsumable());
    return price->IsConsumable();
}

void UIHeroProductIcon::Initialize(const std::string& identifier)
{
    // Must come first, because the lookup in the next line uses the SID that it sets.
    ChangeSID(identifier);
    product = ProductTable::i->FindBySID(SID);
    Refresh();
}

void UIHeroProductIcon::Refresh()
{
    const UnitReference* hero = product ? HeroOf(*product) : nullptr;
    if (!hero || !hero->figure()) return;
    SetPicture(hero->figure()->icon.atlas, hero->figure()->icon.small);
    if (star) star->sprite = FormatText(SPRITE_FORMAT_HORIZONTALSTAR, hero->star);
    const bool isPayable = ShowPrice(*product, counter);
    // Dims the icon but doesn't block it: a hero that the player can't afford can still be
    // selected and previewed.
    if (buttonSprite) buttonSprite->alpha = isPayable ? 1 : 0.5f;
    Show(newMark, product->hasNewMark());
}

void UIAlterUnitFragmentShopTab_List_ProductIcon::Refresh()
{
    ListEntry::Refresh();
    icon()->SetSelect(screen() && screen()->selectedProduct == icon()->product);
}

void UIAlterUnitFragmentShopTab_List_ProductIcon::OnClick()
{
    if (Product* product = icon()->product; product && screen()) screen()->OnClick_ProductIcon(*product);
}

void UIAlterUnitFragmentShopTab::OnStartSubRoutine()
{
    const Callback<void()> unselect(this, [this] { Select(nullptr); });
    Listen(Events::ProductPurchaseDone, {.confirm = unselect, .abort = unselect});
    // Selects the same product again, which redraws its price, the button and the icons with the
    // current amounts.
    FollowAssets(*this, {this, [this] { Select(selectedProduct); }});
}

void UIAlterUnitFragmentShopTab::OnEnableSubRoutine()
{
    productSortMethod = UnitFragmentSortMethod::Default;
    products.Build(productIconGrid, ProductTable::i->FindInstances([](const Product& product) {
        return product.category() == ProductCategory::AlterUnitFragmentShopTab && UIHeroProductIcon::HeroOf(product);
    }));
    SortProducts();
    ShowFilteredProducts();
    Select(nullptr);
}

void UIAlterUnitFragmentShopTab::SortProducts()
{
    if (productSortButtonLabel) productSortButtonLabel->text = AccountExtension::ToButtonLabel(productSortMethod);
    products.Sort([this](const Product& product) {
        return AccountExtension::ToSortingName(*UIHeroProductIcon::HeroOf(product), productSortMethod);
    });
}

void UIAlterUnitFragmentShopTab::ShowFilteredProducts()
{
    products.ShowOnly([this](const Product& product) {
        return !productFilter || productFilter->Includes(UIHeroProductIcon::HeroOf(product)->attribute.force());
    });
}

void UIAlterUnitFragmentShopTab::Select(Product* product)
{
    // Set before the list is refreshed, because each entry compares its product with
    // `selectedProduct` to decide whether it is highlighted.
    selectedProduct = product;
    products.Refresh();
    if (preview) preview->Show(product ? UIHeroProductIcon::HeroOf(*product) : nullptr);
    const AssetRequirement* price = product ? product->GetCurrentPrice(1) : nullptr;
    if (slot) slot->SetActive(price);
    if (purchaseButton) purchaseButton->SetNormalSprite(UI::ButtonSprite(price && price->IsConsumable()));
    // A price exists only if there is a product, so `product` can be dereferenced below.
    if (!price || !slotFrame) return;
    UIAssetDetailButton::ShowFee(*slotFrame, *price);
    UIHeroProductIcon::ShowPrice(*product, slotCounter);
}

void UIAlterUnitFragmentShopTab::OnClick_ProductIcon(Product& product)
{
    // Done before Select(), whose refresh of the list then redraws the icon without the mark.
    if (product.hasNewMark()) {
        product.MarkAsRead();
        ProductTable::i->RefreshNewMark();
    }
    Select(&product);
}

void UIAlterUnitFragmentShopTab::OnClick_ProductSortButton()
{
    productSortMethod = AccountExtension::ToNextSortingMethod(productSortMethod);
    SortProducts();
}

void UIAlterUnitFragmentShopTab::OnClick_CancelButton()
{
    Select(nullptr);
}

void UIAlterUnitFragmentShopTab::OnClick_PurchaseButton()
{
    if (!selectedProduct)
        return UIDefaultNotice::Play(
            {Translation::Get("AlterWindow_AlterUnitFragmentShopTab_Notice_FRAGMENT_NOT_SELECTED")});
    const AssetRequirement* price = selectedProduct->GetCurrentPrice(1);
    // The request is sent only if RequireDeal() accepts the fee and the roster as the store. The
    // selection stays until ProductPurchaseDone reports the outcome.
    if (price && RequireDeal({.fees = {*price}, .store = &Storage::roster})) selectedProduct->RequestPurchase(1, false);
}
