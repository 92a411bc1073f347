/*
 * Builds the tab of a shop category and provides what its product rows have in common. Rebuild
 * creates a row for each product of the category whose template it can load. A row's Ask checks
 * that the purchase is possible and opens the question; after consent, RequestPurchase goes
 * through the tab, which lets one request run at a time. `isClicked` is that lock: it is set
 * before a request and cleared by Refresh when an event reports the outcome.
 */
#include "screens/shop/ui_shop_tab.h"

#include "account/account.h"
#include "account/vip_level.h"
#include "common/translation.h"
#include "data/resource_cache.h"
#include "engine/widgets/button.h"
#include "events/events.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "screens/shop/ui_product_purchase_confirm.h"
#include "ui/ui.h"

DEFINE_CLASS(UIProductInstance)
DEFINE_CLASS(UIShopCategoryTab)

// --- the row of a product

void UIProductInstance::Initialize(const std::string& productSID)
{
    product = ProductTable::i->FindBySID(productSID);
    OnRefresh();
}

void UIProductInstance::OnRefresh()
{
    if (!product) return;
    if (title) title->text = Translation::Get(product->translation().title);
    if (description) description->text = Translation::Get(product->translation().description);
    if (icon) icon->Show(product->icon().atlasName, product->icon().spriteName);
    const auto& output = product->reference->output;
    // Shown only before the first purchase, and only if that one gives more: 200 instead of the
    // standard 100, for example.
    if (firstTimeMark) firstTimeMark->SetActive(product->purchaseCount() == 0 && output.firstTime > output.standard);
}

UIProductPurchaseConfirm* UIProductInstance::Ask(const std::string& question, int count,
                                                 Callback<void()> whenAgreed) const
{
    // Without a price for this count there is no question, and the caller gets null.
    const AssetRequirement* price = product->GetCurrentPrice(count);
    auto* confirm = price ? OpenQuestion({*price}, count) : nullptr;
    if (confirm) confirm->Initialize(question, *price, std::move(whenAgreed));
    return confirm;
}

UIProductPurchaseConfirm* UIProductInstance::Ask(const std::string& question, const std::string& price,
                                                 Callback<void()> whenAgreed) const
{
    // A price given as text has no fee to check, and such a purchase is always for one piece.
    auto* confirm = OpenQuestion({}, 1);
    if (confirm) confirm->Initialize(question, price, std::move(whenAgreed));
    return confirm;
}

UIProductPurchaseConfirm* UIProductInstance::OpenQuestion(std::vector<AssetRequirement> fees, int count) const
{
    // Either check can refuse, and then no question opens. Callers must therefore expect null.
    if (!RequireDeal({.fees = std::move(fees), .store = store(), .places = count}) ||
        !product->RequireDeliverable(count))
        return nullptr;
    auto* confirm = UI::Open<UIProductPurchaseConfirm>("Confirms");
    // The question closes if the price changes, or if the product becomes free while it is open.
    if (confirm)
        confirm->KeepWhile(
            {this, [this, count, isFree = product->hasFreeStock(), price = product->GetCurrentPrice(count)] {
                 // Compares the addresses of the prices, not their amounts. GetCurrentPrice has to
                 // return the same pointer for as long as the price is unchanged, or the question
                 // closes by itself. For a product without a price, both are null.
                 return product && product->hasFreeStock() == isFree && product->GetCurrentPrice(count) == price;
             }});
    return confirm;
}

void UIProductInstance::RequestPurchase(int count, bool isFree)
{
    if (!product) return;
    // The tab guards against a second request. A row outside such a tab asks the product directly,
    // without that lock.
    if (auto* tab = object().GetAbove<UIShopCategoryTab>())
        tab->RequestPurchase(*product, count, isFree);
    else
        product->RequestPurchase(count, isFree);
    OnRefresh();
}

void UIProductInstance::ShowPrice(const AssetCounterUI& counter, int count) const
{
    const AssetRequirement* price = product->GetCurrentPrice(count);
    auto* button = counter.widget ? counter.widget->object().GetAbove<Button>() : nullptr;
    // Comes before the return below, so that a product without a price also hides its button.
    if (button) button->object().SetActive(price);
    if (!price) return;
    counter.Initialize(price->model, price->amount);
    if (!button) return;
    button->SetNormalSprite(UI::ButtonSprite(price->IsConsumable()));
    ShowOil(button->object(), count);
}

void UIProductInstance::ShowOil(const SceneObject& button, int count) const
{
    SceneObject* sign = button.Child("Oil");
    if (!sign) return;
    const int drops = product->vipExp(count);
    const bool isAnyDark = VipLevelTable::Find(Account::i->vipLevel() + 1);
    // The sign needs three things: the purchase gives points, the player already has some, and
    // there is a level above the current one.
    sign->SetActive(drops > 0 && Account::i->vipExp() > 0 && isAnyDark);
    // An amount of 1200 becomes "+1,200".
    if (auto* amount = sign->GetBelow<Label>()) amount->text = FormatText("+{0:N0}", drops);
}

// --- the tab of a category

void UIShopCategoryTab::OnStartSubRoutine()
{
    const auto concerns = Bind<&UIShopCategoryTab::CheckPurchasingProductCategory>(this);
    const auto refresh = Bind<&UIShopCategoryTab::Refresh>(this);
    // Only the abort matters here: a refused request releases the lock, while an accepted one
    // keeps it until one of the outcomes below.
    Listen(Events::ProductPurchaseRequest, {.validator = concerns, .abort = refresh});
    for (const char* outcome :
         {Events::ProductPurchaseCencel.name, Events::ProductPurchaseDone.name, Events::OnPurchaseAdClosed.name})
        Listen(outcome, {.validator = concerns, .confirm = refresh, .abort = refresh});
    // Calls RefreshRows and not Refresh, because a change of assets during a purchase must not
    // release the lock.
    FollowAssets(*this, Bind<&UIShopCategoryTab::RefreshRows>(this));
    Rebuild();
}

void UIShopCategoryTab::Rebuild()
{
    list.clear();
    if (!grid) return;
    DestroyChildren(grid->object());
    for (const Product* product : ProductTable::i->instanceList) {
        if (product->category() != setCategory) continue;
        const auto* original = ResourceCache::LoadUI<SceneObject>({"Instances", product->reference->prefab});
        auto* row = original ? AddChild(grid->object(), *original).Get<UIProductInstance>() : nullptr;
        if (!row) continue;
        // The padding makes the order of names match the order of products: "0002" sorts before
        // "0010", but "10" would sort before "2".
        row->object().name = ToText(list.size(), "D4"); // the grid sorts by name
        row->Initialize(product->SID());
        list.emplace_back(row);
    }
    UI::ResetGrid(grid, true);
}

void UIShopCategoryTab::Refresh()
{
    isClicked = false;
    RefreshRows();
}

void UIShopCategoryTab::RefreshRows()
{
    for (const auto& row : list)
        if (row) row->OnRefresh();
}

bool UIShopCategoryTab::CheckPurchasingProductCategory() const
{
    // The product comes from the blackboard, not from an argument. Other categories fail this
    // test, so their purchases don't release this tab's lock.
    const Product* product = Trigger::i->blackboard.purchasingProduct;
    return product && product->category() == setCategory;
}

void UIShopCategoryTab::RequestPurchase(Product& product, int count, bool isFree)
{
    // The check comes before the lock is set, so a product that can't be bought doesn't leave the
    // tab blocked.
    if (isClicked || !product.CheckPurchasingProductPurchasable(isFree)) return;
    isClicked = true; // set before the request, because a refusal clears it before the request returns
    product.RequestPurchase(count, isFree);
}
