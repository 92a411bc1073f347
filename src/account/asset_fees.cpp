/*
 * Makes each asset check and pay its own part of a request's price. The `fees` table pairs a
 * request's event name with a function that reads the pending request and returns what the given
 * asset owes. AssetFeeHandler::Listen registers three callbacks for each row: the validator asks
 * whether the asset owes something, the condition whether the player has enough of it, and the
 * confirm step consumes it. The share is worked out again in each step.
 */
#include "account/asset_fees.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/translation.h"
#include "core/saturated.h"
#include "data/instance_scheme.h"
#include "events/events.h"
#include "items/item.h"
#include "items/item_table.h"
#include "shop/product.h"
#include "ui/ui_notice.h"
#include "units/level_tables.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <limits>
#include <optional>

// An amount that can't be read becomes the smallest 64-bit number, not 0, because 0 is a valid
// price: that of a free purchase.
AssetRequirement::AssetRequirement(const Cell& model, const Cell& amount)
    : model(model), amount(amount.IfWrong(std::numeric_limits<std::int64_t>::min()))
{}

bool AssetRequirement::IsConsumable() const
{
    const Asset* asset = AssetExtension::ToAssetEntity(model);
    return asset && AssetExtension::CheckAmount(*asset, *this, 1);
}

void RequirementExtension::Consume(const AssetRequirement& requirement)
{
    if (Asset* asset = AssetExtension::ToAssetEntity(requirement.model)) asset->Consume(requirement.amount);
}

namespace {
// The part of a request's price that one asset pays; `nullopt` if it pays nothing.
using Share = std::optional<AssetRequirement>;

struct Fee {
    const char* requestEvent;
    // `isPaying` is false for the validator and the condition, and true for the confirm step.
    Share (*ShareOf)(const Asset& asset, bool isPaying);
};

Share FindShare(const Asset& asset, const LevelFees* fees)
{
    // Null stands for a failed lookup and means that the asset pays nothing.
    return fees ? AssetExtension::ToMatchingRequirement(*fees, asset) : std::nullopt;
}

Share UnitUpgrade(const Asset& asset, bool)
{
    const Unit* unit = Events::UnitUpgradeRequest.Value();
    const UnitGradeReference* row = unit ? UnitExtension::ToUnitGradeModel(*unit) : nullptr;
    return FindShare(asset, row ? &row->requirement : nullptr);
}

Share UnitLevelUp(const Asset& asset, bool)
{
    const Unit* unit = Events::UnitLevelUpRequest.Value();
    return FindShare(asset, unit ? UnitExtension::ToUnitLevelRequirements(*unit) : nullptr);
}

Share ItemLevelUp(const Asset& asset, bool)
{
    const Item* item = Events::ItemLevelUpRequest.Value();
    const ItemLevelReference* row = item ? ItemExtension::ToItemLevelModel(*item) : nullptr;
    return FindShare(asset, row ? &row->requirement : nullptr);
}

// The whole price of a product is in one asset. A product that the player gets for watching a video has no price.
Share ProductPurchase(const Asset& asset, bool)
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    const Product* product = blackboard.purchasingProduct;
    const AssetRequirement* price =
        product && !product->isRemote() ? product->GetCurrentPrice(blackboard.purchasingProductCount) : nullptr;
    if (!price || !AssetExtension::CheckModel(asset, *price)) return std::nullopt;
    // A free purchase still returns a share, with amount 0, so the validator accepts the asset and
    // the confirm step consumes 0.
    return blackboard.isFreePurchasing ? AssetRequirement(price->model, 0) : *price;
}

// The price depends on the level before the request. When the assets are charged (`isPaying`), the account has already
// raised the storage's level, so the old level comes from the request's data.
template <const Storage& storage>
Share StorageLevelUp(const Asset& asset, bool isPaying)
{
    // Example: a bag goes from level 3 to 4. The check finds row 3 through level(); when paying,
    // level() is already 4, and `currentLevel` still gives row 3.
    const StorageLevelReference* row =
        storage.Find(isPaying ? Trigger::i->blackboard.storageLevelingData.currentLevel : storage.level());
    return FindShare(asset, row ? &row->requirement : nullptr);
}

constexpr Fee fees[] = {
    {Events::UnitUpgradeRequest.name, &UnitUpgrade},
    {Events::UnitLevelUpRequest.name, &UnitLevelUp},
    {Events::ItemLevelUpRequest.name, &ItemLevelUp},
    {Events::ProductPurchaseRequest.name, &ProductPurchase},
    {Events::AccountBagLevelUpRequest.name, &StorageLevelUp<Storage::bag>},
    {Events::AccountRosterLevelUpRequest.name, &StorageLevelUp<Storage::roster>},
    {Events::AccountInventoryLevelUpRequest.name, &StorageLevelUp<Storage::inventory>},
    {Events::AccountStageTicketMaxLevelUpRequest.name, &StorageLevelUp<Storage::stageTicketMax>},
};
}

void AssetFeeHandler::Listen(Asset& asset)
{
    for (const Fee& fee : fees) {
        // Copied into the lambdas, which can run after this loop has ended. They hold the asset by
        // reference, so it must outlive them.
        const auto ShareOf = fee.ShareOf;
        asset.Listen(fee.requestEvent,
                     {.validator = {&asset, [&asset, ShareOf] { return ShareOf(asset, false).has_value(); }},
                      .condition = {&asset,
                                    [&asset, ShareOf] {
                                        // Reads the share without a test, so it relies on the
                                        // validator having found one for the same request.
                                        if (AssetExtension::CheckAmount(asset, *ShareOf(asset, false), 1)) return true;
                                        asset.PlayNotEnoughNotice();
                                        return false;
                                    }},
                      .confirm = {&asset, [&asset, ShareOf] {
                                      if (const Share share = ShareOf(asset, true)) asset.Consume(share->amount);
                                  }}});
    }
}

bool RequireRoomFor(const Asset& asset, std::int64_t amount)
{
    // The sum stops at the 64-bit maximum instead of wrapping to a negative number, which would
    // pass the test. Filling the range exactly is allowed: with 95 held and a limit of 100, 5 more
    // fit and 6 don't.
    if (SaturatedPlus(asset.currentAmount(), amount) <= asset.reference->range.to) return true;
    UIDefaultNotice::Play({Translation::Get("Error_Asset_NoRoom_FORMAT", asset.GetTitle())});
    return false;
}
