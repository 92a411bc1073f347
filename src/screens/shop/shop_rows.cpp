/*
 * Fills the shop's rows from the data of their products and turns clicks into purchases. Chest,
 * currency and ticket rows subscribe on start to the events that change what they show. A refresh
 * runs the one of UIProductInstance first and then adds prices, stock and timers. Clicks on
 * chests, currencies and subscriptions go through Ask, and the purchase, or the video before it,
 * waits until the player agrees; the ticket limit sends its request straight to the account.
 * Helpers that dereference `product` without a check rely on their callers, and the timer
 * listeners rely on HasTimer.
 */
#include "screens/shop/shop_rows.h"

#include "account/account.h"
#include "account/asset.h"
#include "account/storages.h"
#include "account/subscription.h"
#include "common/app_preferences.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "events/events.h"
#include "screens/shop/ui_product_purchase_confirm.h"
#include "shop/product_kinds.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"

DEFINE_CLASS(UIShopChestProduct)
DEFINE_CLASS(UIShopCurrencyProduct)
DEFINE_CLASS(UITicketMaxUpProduct)
DEFINE_CLASS(UISubscriptionProduct)
DEFINE_CLASS(UIShopPremiumTab)

// --- the timer of a row

static bool IsRestocked(const Product& product)
{
    return product.reference->stock.restockCooldown > 0;
}
static bool HasTimer(const Product* product)
{
    // The null test matters beyond this function: the timer methods of the rows dereference
    // `product`, and they subscribe to Events::Update only if this returns true.
    return product && (IsRestocked(*product) || product->reference->freeStock.restockCooldown > 0);
}
// Returns the time until the stock refills. If it never does, returns the time until the free stock refills.
static TimeSpan UntilNext(const Product& product)
{
    return TimeSpan::FromMilliseconds(IsRestocked(product) ? product.StockCooltime() : product.FreeStockCooltime());
}

// --- chests

void UIShopChestProduct::OnStartSubRoutine()
{
    Listen(Events::ProductStockChange, {.confirm = Bind<&UIShopChestProduct::OnRefresh>(this)});
    if (HasTimer(product)) Listen(Events::Update, {.confirm = Bind<&UIShopChestProduct::RefreshTimer>(this)});
    if (countdown != TimeCtrlKey::None)
        TimeController::GetCountdown(countdown).Subscribe(Bind<&UIShopChestProduct::ShowCountdown>(this));
}

void UIShopChestProduct::OnRefresh()
{
    // The base class returns early without a product, but that doesn't end this method, so the
    // next line has to test again.
    UIProductInstance::OnRefresh();
    if (!product) return;
    // The first counter shows the price of one chest and later ones the price of ten, the same
    // counts that the two purchase buttons pass to Purchase.
    for (std::size_t i = 0; i < feeUI.size(); ++i) ShowPrice(feeUI[i], i == 0 ? 1 : 10);
    RefreshTimer();
}

void UIShopChestProduct::RefreshTimer()
{
    // A product whose paid stock refills doesn't count as free here, even with free stock left,
    // because its timer then shows the refill of the paid stock.
    const bool isFree = !IsRestocked(*product) && product->hasFreeStock();
    const TimeSpan left = UntilNext(*product);
    // Days are folded into the hours: 1 day, 2 hours, 3 minutes and 4 seconds give "26:03:04".
    if (timer)
        timer->text =
            isFree ? Translation::Get("Product_ShopUnit_Label_CAN_SUMMON")
                   : FormatText("{0}:{1:D2}:{2:D2}", left.Days() * 24 + left.Hours(), left.Minutes(), left.Seconds());
    // Templates without a free button stop here and leave the normal button as it is. With both
    // buttons, one replaces the other.
    if (!freePurchaseButton) return;
    freePurchaseButton->SetActive(isFree);
    if (normalPurchaseButton) normalPurchaseButton->SetActive(!isFree);
}

// Enables a button that plays a video, and shows it blue, or disables it and shows it grey.
static void EnableVideo(Button& button, bool isReady)
{
    button.SetEnabled(isReady);
    button.SetNormalSprite(isReady ? "UI_Control_Button_Blue" : UI::SPRITE_FORMAT_BUTTON_OFF);
}

void UIShopChestProduct::ShowCountdown(int seconds)
{
    if (!freeVoidBtn || !freeVoidtimer) return;
    // The video is ready at 0 seconds. At 1 the button is still grey and the label still counts
    // down.
    const bool isReady = seconds < 1;
    EnableVideo(*freeVoidBtn, isReady);
    freeVoidtimer->text = isReady ? Translation::Get(freeText) : TimeController::GetCountdownStr(seconds);
}

const Storage* UIShopChestProduct::store() const
{
    // OpenQuestion passes this to RequireDeal together with the number of places that the purchase
    // needs. Chests with units go to the roster, other chests to the inventory.
    return product->reference->output.type == ProductOutputType::UnitChest ? &Storage::roster : &Storage::inventory;
}

std::string UIShopChestProduct::Question(int count) const
{
    return Translation::Get("Common_Several_FORMAT", title->text, count);
}

void UIShopChestProduct::Purchase(int count)
{
    // Ask dereferences the product, hence the test. The purchase itself waits in the callback
    // until the player agrees.
    if (product) Ask(Question(count), count, {this, [this, count] { RequestPurchase(count, false); }});
}

void UIShopChestProduct::OnClick_PurchaseButton_01_Free()
{
    // Tests the free stock at the click, independently of what the button last showed. The price
    // is a text, so the question requires no fee.
    if (product && product->hasFreeStock())
        Ask(Question(1), Translation::Get(freeText), {this, [this] { RequestPurchase(1, true); }});
}

// The callback of the video belongs to the product, because the shop may be closed before the video ends.
void UIShopChestProduct::OnClickFree_PurchaseButton_01()
{
    if (!product) return;
    // The inner callback copies this pointer and the countdown key, and doesn't capture `this`, so
    // it still works after the row is destroyed.
    Product* watchedFor = product;
    const Callback<void()> give{watchedFor, [watchedFor, countdown = countdown] {
                                    TimeController::StartCountdown(countdown);
                                    watchedFor->ReportPurchaseRequest(1, true);
                                }};
    // Agreeing only starts the video; `give` runs once it has been watched. KeepWhile below
    // replaces the condition that OpenQuestion has set, so from then on the countdown alone
    // decides whether the question stays open.
    auto* confirm = Ask(Question(1), Translation::Get("Product_AdButton_Label"),
                        {this, [this, give] { PlatformServices::ShowVideo({.placement = video, .onWatched = give}); }});
    // Two fingers can open this question twice. Once the first video has started the countdown, the second question
    // closes.
    if (confirm) confirm->KeepWhile({this, [this] { return TimeController::GetCountdown(countdown).Value() < 1; }});
}

// --- currencies

void UIShopCurrencyProduct::OnStartSubRoutine()
{
    if (HasTimer(product)) Listen(Events::Update, {.confirm = Bind<&UIShopCurrencyProduct::RefreshRestockTimer>(this)});
    Listen(Events::ProductStockChange, {.confirm = Bind<&UIShopCurrencyProduct::OnRefresh>(this)});
}

std::int64_t UIShopCurrencyProduct::Amount() const
{
    // The cast also covers a missing product: a null pointer stays null, and the amount is 0, as
    // for a product that isn't an AssetProduct.
    const auto* sold = dynamic_cast<const AssetProduct*>(product.Get());
    return sold ? sold->GetAmount(1) : 0;
}

void UIShopCurrencyProduct::OnRefresh()
{
    UIProductInstance::OnRefresh();
    // Null without a product or if the model has no asset. The rest of the refresh needs both, so
    // one test is enough.
    const Asset* output = product ? AssetExtension::ToAssetEntity(product->reference->output.model) : nullptr;
    if (!output) return;
    productPreview.Initialize(product->icon().atlasName, product->icon().spriteName, Amount(), output->format(),
                              output->translation().color);
    if (price.widget) ShowPrice(price, 1);
    // The stock label decides about the rest: without it, neither the video button nor the timer
    // is refreshed here.
    if (!stock) return;
    // With a maximum of 5, a stock of 3 uses the normal text and a stock of 5 the one for a full
    // stock. The video button turns grey only at 0.
    const int current = product->snapshot->stock_current, max = product->reference->stock.max;
    stock->text =
        Translation::Get(current < max ? "Product_Stock_FORMAT_NORMAL" : "Product_Stock_FORMAT_MAX", current, max);
    if (videoButton) EnableVideo(*videoButton, current > 0);
    RefreshRestockTimer();
}

void UIShopCurrencyProduct::RefreshRestockTimer()
{
    if (!timer) return;
    const TimeSpan left = UntilNext(*product);
    // A refilling stock is full by its count. Otherwise the timer follows the free stock, which is
    // ready when no time is left. Either way a full stock hides the timer.
    const bool isFull =
        IsRestocked(*product) ? product->snapshot->stock_current >= product->reference->stock.max : left.ticks == 0;
    timer->object().SetActive(!isFull);
    timer->text = FormatText("{0:hh\\:mm\\:ss}", left);
}

void UIShopCurrencyProduct::OnClick_PurchaseButton()
{
    // Ignores the click if a remote product has run out, because its question would show a text as
    // the price and so check no fee.
    if (!product || (product->isRemote() && product->snapshot->stock_current < 1)) return;
    const Callback<void()> buy{this, [this] { RequestPurchase(1, false); }};
    auto* confirm = product->isRemote() ? Ask(title->text, Translation::Get("Product_AdButton_Label"), buy)
                                        : Ask(title->text, 1, buy);
    // The question can do without this line, so a missing asset leaves the purchase possible.
    // Amount() is the same number that the row shows.
    const Asset* output = AssetExtension::ToAssetEntity(product->reference->output.model);
    if (confirm && output)
        confirm->output->text =
            Translation::Get("Log_Asset_Added_FORMAT", output->GetTitle(), ToText(Amount(), output->format()));
}

// --- the limit of stage tickets

void UITicketMaxUpProduct::OnStartSubRoutine()
{
    Listen(Events::AccountStageTicketMaxLevelUpDone, {.confirm = Bind<&UITicketMaxUpProduct::OnRefresh>(this)});
}

void UITicketMaxUpProduct::OnRefresh()
{
    // The lines below take their state from Storage::stageTicketMax, not from `product`, so they
    // work for a row without a product.
    UIProductInstance::OnRefresh();
    const bool isMax = Storage::stageTicketMax.isMaxLevel();
    buttonLabel->text = Translation::Get(isMax ? "Product_ShopTicket_MaxUp_Label_MAX" : "Product_PurchaseButton_Label");
    button->SetEnabled(!isMax);
    button->SetNormalSprite(UI::ButtonSprite(!isMax));
}

void UITicketMaxUpProduct::OnClick_RequestStageTicketMaxLevelUpButton()
{
    // Changes nothing in the row. OnRefresh follows when AccountStageTicketMaxLevelUpDone is
    // reported.
    Account::i->RequestStageTicketMaxLevelUp();
}

// --- subscriptions

void UISubscriptionProduct::OnRefresh()
{
    // Must come first: it writes the description anew, so the line appended below doesn't pile up
    // with each refresh.
    UIProductInstance::OnRefresh();
    if (!product) return;
    ShowPrice(price, 1);
    const std::string comfort = FormatText("Product_{0}_Comfort", product->reference->model);
    if (Translation::Exists(comfort) && !isComfortUnlocked(product->reference->output.model))
        description->text += "\n" + Translation::Get(comfort);
}

void UISubscriptionProduct::OnUpdate()
{
    if (!product) return;
    const TimeSpan left = Account::i->GetSubscriptionExpireRemainTime(product->reference->output.model);
    // The two labels take turns: the remaining time while there is some, the other label at
    // exactly 0.
    timer->object().SetActive(left.ticks > 0);
    expireLabel->object().SetActive(left.ticks == 0);
    // Days are a separate argument: 3 days, 4 hours, 5 minutes and 6 seconds give 3 and
    // "04:05:06".
    timer->text =
        Translation::Get("ShopWindow_Subscription_ExpireTime_FORMAT", left.Days(), FormatValue(left, "hh\\:mm\\:ss"));
}

void UISubscriptionProduct::OnClick_PurchaseButton()
{
    if (!product) return;
    if (auto* confirm = Ask(title->text, 1, {this, [this] { RequestPurchase(1, false); }}))
        confirm->output->text = Translation::Get(product->translation().description);
}

void UIShopPremiumTab::OnEnableSubRoutine()
{
    if (debugSubscriptionButton) debugSubscriptionButton->SetActive(AppPreferences::debugMode());
    UIShopCategoryTab::OnEnableSubRoutine();
}

void UIShopPremiumTab::DebugSubscription()
{
    // Tests the mode again, so that the handler does nothing outside debug mode even if something
    // calls it while the button is hidden.
    if (!AppPreferences::debugMode()) return;
    for (const ProductReference* row : ProductTable::i->referenceList())
        if (row->output.type == ProductOutputType::Subscription)
            Account::i->AddSubscriptionDuration(row->output.model, TimeSpan::FromHours(row->output.duration * 24));
}
