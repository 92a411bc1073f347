/*
 * Runs the products of the shop: prices, stocks, durations and purchases. RequestPurchase() leads,
 * for some products after a video, to the event ProductPurchaseRequest, and the handlers that
 * OnCreate() attaches to it start the duration, take from the stock and deliver.
 * CompletePurchase() then reports ProductPurchaseDone, on which the purchase is counted. Update
 * events drive the refills and the countdown; refills are worked out from time stamps in the
 * snapshot, so they also cover the time in which the game was closed. The table picks the subclass
 * for a row and sorts the products.
 */
#include "shop/product.h"

#include "account/account.h"
#include "common/platform_services.h"
#include "core/dates.h"
#include "core/env.h"
#include "core/strings.h"
#include "events/events.h"
#include "shop/product_kinds.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

DEFINE_CLASS(ProductTable)

void ProductReference::SubInitializeData(const InstanceScheme& row)
{
    icon = {row["icon_atlas"], row["icon_sprite"]};
    translation = {row["key_title"], row["key_description"]};
    initialEnability = row["initial_enability"];
    // An unreadable type becomes an invalid value, so that the table refuses the product. Otherwise it would be sold
    // as the first type of the enumeration.
    store = row["store_product_type"].IfWrong(ProductStoreType(-1));
    price_base = {{row["price_standard_base_model"], row["price_standard_base_value"]},
                  {row["price_alternative_base_model"], row["price_alternative_base_value"]}};
    price_01 = {{row["price_standard_01_model"], row["price_standard_01_value"]},
                {row["price_alternative_01_model"], row["price_alternative_01_value"]}};
    price_10 = {{row["price_standard_10_model"], row["price_standard_10_value"]},
                {row["price_alternative_10_model"], row["price_alternative_10_value"]}};
    stock = {row["stock_initial"], row["stock_consume"],    row["stock_min"],
             row["stock_max"],     row["restock_cooldown"], row["restock_amount"]};
    freeStock = {row["free_stock_initial"], row["free_stock_consume"],    row["free_stock_min"],
                 row["free_stock_max"],     row["free_restock_cooldown"], row["free_restock_amount"]};
    // An unreadable output type becomes -1, like the store type above. It matches no case in
    // GetInstanceToAllocate(), which then throws.
    output = {row["output_type"].IfWrong(ProductOutputType(-1)),
              row["output_model"],
              row["output_grade"],
              row["output_value_standard"],
              row["output_value_first_time"],
              row["output_value_bonus"],
              row["output_duration"]};
}

ProductSnapshot::ProductSnapshot(const ProductReference& reference)
    : ModelSnapshot(reference), is_enable(reference.initialEnability), stock_current(reference.stock.initial),
      free_stock_current(reference.freeStock.initial), last_restock_time(ToStamp(WallClock::UtcTicks())),
      last_free_restock_time(last_restock_time)
{}

// --- creation

void Product::OnCreate()
{
    // Other products listen to the same events, so this validator limits a handler to purchases of
    // this product.
    const auto ofThis = Events::ProductPurchaseRequest.IsAbout(this);
    Listen(Events::ProductPurchaseRequest,
           {.validator = ofThis, .confirm = Bind<&Product::SetRemainingDuration>(this)});
    if (reference->output.duration > 0) {
        // `durationDelta` starts at -1, which means stopped. A product whose saved time hasn't run
        // out must be set to 0 here, or its countdown wouldn't go on after a restart.
        if (isSubscribed()) durationDelta = 0;
        Listen(Events::Update, {.confirm = Bind<&Product::UpdateRemainingDuration>(this)});
    }
    Listen(Events::ProductPurchaseRequest, {.validator = ofThis, .confirm = Bind<&Product::ConsumeStock>(this)});
    // Without a cooldown there is nothing to refill. The check also keeps TakeRefills() from
    // dividing by zero.
    if (reference->stock.restockCooldown > 0) Listen(Events::Update, {.confirm = Bind<&Product::TryRestock>(this)});
    if (reference->freeStock.restockCooldown > 0)
        Listen(Events::Update, {.confirm = Bind<&Product::TryFreeRestock>(this)});
    Listen(Events::ProductPurchaseDone, {.validator = ofThis, .confirm = Bind<&Product::UpdatePurchaseCount>(this)});
    Listen(Events::ProductPurchaseRequest, {.validator = ofThis,
                                            .condition = Bind<&Product::CheckPurchasable>(this),
                                            .confirm = Bind<&Product::CompletePurchase>(this)});
    Trigger::Register(*this);
}

// --- price and output

bool Product::hasNewMark() const
{
    const AssetRequirement* price = GetCurrentPrice(1);
    return category() == Category::AlterUnitFragmentShopTab && isNew() && price && price->IsConsumable();
}

const AssetRequirement* Product::GetCurrentPrice(int count) const
{
    if (count != 1 && count != 10) return nullptr;
    const auto& [standard, alternative] = count == 1 ? reference->price_01 : reference->price_10;
    // A product without a standard price has no price at all, even if its row names an
    // alternative.
    if (StringValidationExtension::IsNotValid(standard.model)) return nullptr;
    const bool useStandard = StringValidationExtension::IsNotValid(alternative.model) || standard.IsConsumable();
    return useStandard ? &standard : &alternative;
}

std::int64_t Product::outputValue() const
{
    const auto& output = reference->output;
    // With 100 as standard, 200 for the first time and a bonus of 20, the first purchase gives 220
    // and later ones 120. The sum is done in 64 bits, so that it can't overflow an int.
    return std::int64_t{purchaseCount() == 0 ? output.firstTime : output.standard} + output.bonus;
}

int Product::vipExp(int count) const
{
    // If one piece costs 100 and ten cost 900, an experience of 10 becomes 10 * 900 / 100 = 90.
    // Multiplying first leaves the rounding down to the very end. The standard prices count, even
    // if the alternative is charged.
    const std::int64_t one = reference->price_01.standard.amount, all = reference->price_10.standard.amount;
    return count == 10 && one > 0 ? static_cast<int>(reference->vip_exp * all / one) : reference->vip_exp;
}

// --- stocks

static int Clamp(std::int64_t value, const ProductReference::StockReferenceData& stock)
{
    // std::clamp() is undefined if the upper limit is below the lower one; with std::max(), such a
    // row gives `min`. The value comes in 64 bits, so a large sum of refills is cut to the limits
    // before it becomes an int.
    return static_cast<int>(std::clamp<std::int64_t>(value, stock.min, std::max(stock.min, stock.max)));
}

void Product::SetStock(std::int64_t value)
{
    snapshot->stock_current = Clamp(value, reference->stock);
    SetDirty();
    Events::ProductStockChange.Report(this);
}

void Product::SetFreeStock(std::int64_t value)
{
    // The test below must see the stock before the change. TryFreeRestock() leaves the stamp alone
    // while the stock is full, so with an old stamp the first piece taken would be refilled at
    // once.
    const auto& stock = reference->freeStock;
    // The wait for the next piece starts when the player takes one from the full stock.
    if (snapshot->free_stock_current >= stock.max) snapshot->last_free_restock_time = ToStamp(WallClock::UtcTicks());
    snapshot->free_stock_current = Clamp(value, stock);
    SetDirty();
    Events::ProductStockChange.Report(this);
    if (ProductTable::i) ProductTable::i->RefreshNewMark();
}

// A single piece uses up free stock first, even when the player pays for it. Ten pieces take as much from the stock as
// one.
void Product::ConsumeStock()
{
    if (Trigger::i->blackboard.purchasingProductCount == 1 && hasFreeStock())
        SetFreeStock(snapshot->free_stock_current - reference->freeStock.consume);
    else
        SetStock(snapshot->stock_current - reference->stock.consume);
}

// Returns a time stamp in UTC ticks. Returns `nullopt` if it can't be read, or if it lies in the future because the
// clock was ahead when it was written. In both cases, the wait for the next refill has to begin again.
static std::optional<std::int64_t> TicksOf(const std::string& stamp)
{
    const auto ticks = ParseStamp(stamp);
    return ticks && *ticks <= WallClock::UtcTicks() ? ticks : std::nullopt;
}

static double SecondsSince(const std::string& stamp)
{
    const std::int64_t now = WallClock::UtcTicks();
    // A stamp that is unreadable or in the future counts as now, which gives 0 seconds.
    return static_cast<double>(now - TicksOf(stamp).value_or(now)) / WallClock::ticksPerSecond;
}

// Returns how many refills are due, and moves the time stamp forward by their time. If none is due, reports `waiting`.
std::int64_t Product::TakeRefills(std::string& stamp, float cooldown, const BusEvent<Ref<Product>>& waiting)
{
    const std::optional<std::int64_t> last = TicksOf(stamp);
    if (!last) {
        stamp = ToStamp(WallClock::UtcTicks());
        SetDirty(); // without saving, each start of the game would begin the wait again
        return 0;
    }
    const double refills = std::floor(SecondsSince(stamp) / cooldown);
    if (refills < 1) {
        waiting.Report(this);
        return 0;
    }
    // With a cooldown of 60 seconds and 150 seconds gone, 2 refills are due and the stamp moves by
    // 120, so the other 30 count towards the next one. The callers save the new stamp when they
    // set the stock.
    stamp = ToStamp(*last + static_cast<std::int64_t>(refills * cooldown * WallClock::ticksPerSecond));
    return static_cast<std::int64_t>(std::min(refills, 1e6));
}

void Product::TryRestock()
{
    const auto& stock = reference->stock;
    const std::int64_t refills =
        TakeRefills(snapshot->last_restock_time, stock.restockCooldown, Events::ProductRestockCooltimeUpdate);
    if (refills == 0) return;
    ++snapshot->restock_count;
    // What exceeds the maximum is lost: with 4 of at most 5 in stock and 3 refills of 1, the sum
    // of 7 is cut to 5. Unlike the free stock, this one keeps its rhythm of refills while it is
    // full.
    SetStock(snapshot->stock_current + refills * stock.restockAmount);
}

void Product::TryFreeRestock()
{
    const auto& stock = reference->freeStock;
    if (snapshot->free_stock_current >= stock.max) return;
    const std::int64_t refills =
        TakeRefills(snapshot->last_free_restock_time, stock.restockCooldown, Events::ProductFreeRestockCooltimeUpdate);
    // The stock is below its maximum here, so SetFreeStock() keeps the stamp that TakeRefills()
    // has just moved.
    if (refills > 0) SetFreeStock(snapshot->free_stock_current + refills * stock.restockAmount);
}

static double Cooltime(float cooldown, const std::string& stamp)
{
    // A cooldown of 60 seconds with 45 gone gives 15000 milliseconds. An overdue refill gives 0.
    return cooldown <= 0 ? 0 : std::clamp(cooldown - SecondsSince(stamp), 0.0, static_cast<double>(cooldown)) * 1000;
}

double Product::StockCooltime() const
{
    return Cooltime(reference->stock.restockCooldown, snapshot->last_restock_time);
}

double Product::FreeStockCooltime() const
{
    const auto& stock = reference->freeStock;
    return snapshot->free_stock_current >= stock.max
               ? 0
               : Cooltime(stock.restockCooldown, snapshot->last_free_restock_time);
}

// --- duration

void Product::SetRemainingDuration()
{
    if (reference->output.duration <= 0) return;
    snapshot->duration_remaining = reference->output.duration;
    durationDelta = 0;
    SetDirty();
}

void Product::UpdateRemainingDuration()
{
    if (durationDelta < 0) return;
    if (snapshot->duration_remaining > 0) {
        snapshot->duration_remaining -= GameTime::delta;
        durationDelta += GameTime::delta;
        // Saving and reporting happen about once per second instead of in every frame.
        if (durationDelta < 1) return;
        durationDelta = 0;
        SetDirty();
        Events::ProductDurationUpdate.Report(this);
    } else {
        snapshot->duration_remaining = 0;
        // Stops the countdown, so that ProductExpire is reported once and not in every frame.
        durationDelta = -1;
        SetDirty();
        Events::ProductExpire.Report(this);
    }
}

// --- purchase

void Product::RequestPurchase(int count, bool isFree)
{
    if (reference->store != ProductStoreType::Ad) return ReportPurchaseRequest(count, isFree);
    if (!RequireDeliverable(count))
        return ReportPurchaseCancel(); // check this before the player watches a video in vain
    // The callbacks may run after this method has returned, so they capture `count` and `isFree`
    // by value. If no video is coming, the purchase is cancelled below instead of being requested.
    const bool isComing =
        PlatformServices::ShowProductVideo({this, [this] { Events::OnPurchaseAdClosed.Report(this); }},
                                           {this, [this, count, isFree] { ReportPurchaseRequest(count, isFree); }});
    if (!isComing) ReportPurchaseCancel();
}

void Product::ReportPurchaseRequest(int count, bool isFree)
{
    Events::ProductPurchaseRequest.Ask(this, count, isFree);
}

void Product::ReportPurchaseCancel()
{
    Events::ProductPurchaseCencel.Report(this);
}

// Refuses a purchase that can't be paid. Each asset only checks prices in that asset, so without this function a
// product without a price, or with a price in an unknown asset, would be free.
bool Product::CheckPurchasable() const
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    const int count = blackboard.purchasingProductCount;
    // The price is null for counts other than 1 and 10, so a purchase of such a count is refused
    // if it has to be paid in assets.
    const AssetRequirement* price = GetCurrentPrice(count);
    const bool isPaid = isRemote() || blackboard.isFreePurchasing || (price && price->IsConsumable());
    return isPaid && RequireDeliverable(count);
}

// Adds VIP experience. A call of GetVipExp() raises at most one level, so this repeats the call until the level no
// longer rises.
static void LightLanterns(int drops)
{
    // Starting at level 2 with enough for level 4, the first pass adds the drops and reaches 3,
    // the second adds 0 and reaches 4, and the third changes nothing, which ends the loop. Setting
    // `drops` to 0 keeps the experience from being added twice.
    for (int before = 0; before != Account::i->vipLevel(); drops = 0) {
        before = Account::i->vipLevel();
        Account::i->GetVipExp(drops);
    }
}

void Product::CompletePurchase()
{
    const int count = Trigger::i->blackboard.purchasingProductCount;
    const int drops = Trigger::i->blackboard.isFreePurchasing ? 0 : vipExp(count);
    ReceiveProduct(count);
    if (drops > 0) LightLanterns(drops);
    // UpdatePurchaseCount() runs on this event. If it were reported before the delivery,
    // outputValue() would lose its first-time amount too early.
    Events::ProductPurchaseDone.Report(this, count);
}

void Product::UpdatePurchaseCount()
{
    ++snapshot->count_purchased;
    snapshot->timestamp_purchased = Get::timestamp();
    if (isNew())
        MarkAsRead();
    else
        SetDirty();
}

// --- the table

Coroutine ProductTable::PostprocessInstanceList()
{
    std::ranges::stable_sort(instanceList, {}, &Product::order);
    co_return;
}

Product& ProductTable::GetInstanceToAllocate(ProductReference& reference, std::shared_ptr<ProductSnapshot> snapshot)
{
    // This also catches the -1 that SubInitializeData() stores for an unreadable store type.
    if (reference.store != ProductStoreType::None && reference.store != ProductStoreType::Ad)
        throw std::runtime_error("Invalid Store Product Type");
    switch (reference.output.type) {
    case ProductOutputType::FixedAsset: return CreateInstance<FixedAssetProduct>(&reference, std::move(snapshot));
    case ProductOutputType::LeveledAsset: return CreateInstance<LeveledAssetProduct>(&reference, std::move(snapshot));
    case ProductOutputType::UnitChest: return CreateInstance<UnitChestProduct>(&reference, std::move(snapshot));
    case ProductOutputType::ItemChest: return CreateInstance<ItemChestProduct>(&reference, std::move(snapshot));
    case ProductOutputType::AssetChest: return CreateInstance<AssetChestProduct>(&reference, std::move(snapshot));
    case ProductOutputType::Unit: return CreateInstance<UnitProduct>(&reference, std::move(snapshot));
    case ProductOutputType::Subscription: return CreateInstance<SubscriptionProduct>(&reference, std::move(snapshot));
    case ProductOutputType::Empty: return CreateInstance<EmptyProduct>(&reference, std::move(snapshot));
    }
    throw std::runtime_error(FormatText("Invalid Product Output Type: {0} => {1}", reference.model,
                                        static_cast<int>(reference.output.type)));
}
