/*
 * Shows the offers of the black market, sells them and replaces them with new ones. The tab and
 * its rows share each offer through a shared_ptr, so a purchase in a row changes the object that
 * Save later writes. New offers take the path through ChangeOffers, which draws them and reports
 * BlackMarketChange; Load then reads them and fills the existing rows again. The rows must
 * therefore exist before the first Load.
 */
#include "screens/shop/ui_black_market_tab.h"

#include "account/asset.h"
#include "account/storages.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "core/dates.h"
#include "engine/widgets/button.h"
#include "events/events.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "screens/parts/ui_icon.h"
#include "screens/shop/ui_product_purchase_confirm.h"
#include "ui/ui.h"
#include "units/unit_figure_table.h"
#include "units/unit_table.h"

DEFINE_CLASS(UIBlackMarketProduct)
DEFINE_CLASS(UIShopBlackMarketTab)

// --- the row of an offer

void UIBlackMarketProduct::Initialize(std::shared_ptr<BlackMarketProduct> offer)
{
    product = std::move(offer);
    // A null offer hides the row. Load uses this for places without an offer.
    object().SetActive(product != nullptr);
    if (!product) return;
    star->object().SetActive(product->output_type == BlackMarketProduct::Type::Unit);
    if (product->output_type == BlackMarketProduct::Type::Unit) ShowUnit();
    if (product->output_type == BlackMarketProduct::Type::Asset) ShowAsset();
    pricePreview.Initialize(product->price_model, product->price_amount);
    Refresh();
}

void UIBlackMarketProduct::ShowUnit()
{
    // For a hero, output_amount isn't a quantity: it picks the unit together with the model, and
    // below it picks the sprite with the stars.
    const UnitReference* unit = UnitTable::Find(product->output_model, product->output_amount);
    const UnitFigureReference* figure = unit ? unit->figure() : nullptr;
    if (!figure) return;
    title->text = Translation::Get(figure->translation.title);
    productPreview->Show(figure->icon.atlas, figure->icon.small);
    productAmountLabel->text = "";
    star->sprite = FormatText(UIIcon::SPRITE_FORMAT_HORIZONTALSTAR, product->output_amount);
}

void UIBlackMarketProduct::ShowAsset()
{
    const Asset* asset = AssetExtension::ToAssetEntity(product->output_model);
    if (!asset) return;
    title->text = asset->GetTitle();
    productPreview->Show(asset->icon().atlasName, asset->icon().spriteName);
    productAmountLabel->text = ToText(product->output_amount, asset->format());
}

void UIBlackMarketProduct::Refresh()
{
    // RefreshOffers also reaches the hidden rows, which have no offer.
    if (!product) return;
    soldOutUI->SetActive(product->IsPurchased);
    // The colour depends on whether the player can pay, so it goes stale when assets change. The
    // tab calls Refresh through FollowAssets for that reason.
    if (auto* button = pricePreview.widget->object().GetAbove<Button>())
        button->SetNormalSprite(UI::ButtonSprite(product->price().IsConsumable()));
}

void UIBlackMarketProduct::OnPurchase()
{
    if (!product || product->IsPurchased) return;
    const bool isHero = product->output_type == BlackMarketProduct::Type::Unit;
    // Only heroes name a store here. For an asset, the fee alone is passed.
    if (!RequireDeal({.fees = {product->price()}, .store = isHero ? &Storage::roster : nullptr})) return;
    auto* confirm = UI::Open<UIProductPurchaseConfirm>("Confirms");
    if (!confirm) return;
    confirm->Initialize(isHero ? title->text
                               : Translation::Get("Common_Several_FORMAT", title->text, productAmountLabel->text),
                        product->price(), Bind<&UIBlackMarketProduct::OnRequestPurchaseConfirm>(this));
    // Load puts every offer into a new object, so the comparison of pointers notices a replacement
    // even if the new offer looks the same. The captured copy keeps the old offer alive, so its
    // address can't be reused in the meantime.
    confirm->KeepWhile({this, [this, asked = product] { return product == asked && !asked->IsPurchased; }});
}

void UIBlackMarketProduct::OnRequestPurchaseConfirm()
{
    // The product needs no test: the question calls this only while its condition holds, which
    // means that the row still has the offer it asked about.
    if (product->Purchase()) Refresh();
}

// --- the tab

void UIShopBlackMarketTab::OnStartSubRoutine()
{
    refreshProduct =
        ProductTable::i->FindInstance([](const Product& product) { return product.MID() == "BlackMarket_Refresh"; });
    // Creates the rows once; Load only fills or hides them. The padded names "00", "01" and so on
    // keep their order when sorted as text.
    for (int place = 0; place < totalProductCount; ++place) {
        SceneObject& added = AddChild(grid->object(), *row);
        added.name = ToText(place, "D2");
        UIList.emplace_back(added.Get<UIBlackMarketProduct>());
    }
    Load();
    Listen(Events::BlackMarketProductPurchase, {.confirm = Bind<&UIShopBlackMarketTab::Save>(this)});
    Listen(Events::BlackMarketChange, {.confirm = Bind<&UIShopBlackMarketTab::Load>(this)});
    Listen(Events::Update, {.confirm = Bind<&UIShopBlackMarketTab::UpdateFreeRefresh>(this)});
    FollowAssets(*this, Bind<&UIShopBlackMarketTab::RefreshOffers>(this));
}

void UIShopBlackMarketTab::Load()
{
    productList.clear();
    for (BlackMarketProduct& offer : BlackMarket::Offers(totalProductCount))
        productList.push_back(std::make_shared<BlackMarketProduct>(std::move(offer)));
    // With 6 offers and 8 rows, places 6 and 7 get null and disappear.
    for (std::size_t place = 0; place < UIList.size(); ++place)
        UIList[place]->Initialize(place < productList.size() ? productList[place] : nullptr);
    UI::ResetGrid(grid, true);
}

void UIShopBlackMarketTab::Save()
{
    std::vector<BlackMarketProduct> offers;
    for (const auto& offer : productList) offers.push_back(*offer);
    BlackMarket::Save(offers);
}

void UIShopBlackMarketTab::RefreshOffers()
{
    for (const auto& shown : UIList) shown->Refresh();
}

void UIShopBlackMarketTab::UpdateFreeRefresh()
{
    if (!refreshProduct) return;
    refreshTimer->text =
        FormatText("{0:hh\\:mm\\:ss}", TimeSpan::FromMilliseconds(refreshProduct->FreeStockCooltime()));
    freeRefreshUI->SetActive(refreshProduct->hasFreeStock());
    refreshUI->SetActive(!refreshProduct->hasFreeStock());
}

// Replaces all offers with new random ones. Works without the tab, which may be closed before the video ends.
static void ChangeOffers(Product& refreshProduct, int count)
{
    // The report comes last, because Load reacts to it by reading the offers that Draw has to
    // replace first.
    refreshProduct.RequestPurchase(1, true);
    BlackMarket::Draw(count);
    Events::BlackMarketChange.Report();
}

void UIShopBlackMarketTab::OnClickFreeRefresh()
{
    // Tests the free stock again at the click. Without any, nothing happens and the video remains
    // the way to new offers.
    if (refreshProduct && refreshProduct->hasFreeStock()) ChangeOffers(*refreshProduct, totalProductCount);
}

void UIShopBlackMarketTab::OnClickRefresh()
{
    if (!refreshProduct) return;
    // The callback belongs to the product and copies the pointer and the count, so it doesn't
    // touch the tab.
    PlatformServices::ShowVideo(
        {.placement = "UpdataShop",
         .onWatched = {refreshProduct.Get(), [refresh = refreshProduct.Get(), count = totalProductCount] {
                           ChangeOffers(*refresh, count);
                       }}});
}
