/*
 * Checks that what a product sells can be delivered, and delivers it after a purchase.
 * RequireDeliverable looks up the product's output in the tables, and for assets also checks the
 * room for the amount. ReceiveProduct then hands out the output. For chests, it creates them and
 * passes them to TreatChest, which pays out the contents and must dispose of each chest.
 */
#include "shop/product_kinds.h"

#include "account/account.h"
#include "account/account_levels.h"
#include "account/asset.h"
#include "account/asset_fees.h"
#include "engine/log.h"
#include "events/events.h"
#include "items/item.h"
#include "shop/chest.h"
#include "ui/ui_notice.h"
#include "units/unit_table.h"

#include <cmath>

static void Give(Asset& asset, std::int64_t amount)
{
    asset.Add(amount);
    asset.PlayAddedNotice(amount);
}

// Returns `exists`. If it's false, logs that the tables lack what the product sells.
static bool Expect(const Product& product, bool exists)
{
    if (!exists) Log::Error(FormatText("The shop sells what doesn't exist: {0}", product.MID()));
    return exists;
}

// The factor already includes the count. With a factor of 4.5 and an output value of 25, the
// product 112.5 becomes 112, since llrint by default rounds halves to the even number.
std::int64_t AssetProduct::GetAmount(int count) const
{
    return std::llrint(GetAssetAmountFactor(count) * static_cast<float>(outputValue()));
}

bool AssetProduct::RequireDeliverable(int count) const
{
    const Asset* asset = AssetExtension::ToAssetEntity(reference->output.model);
    // The order matters: `&&` stops at a missing asset, so the null pointer is never dereferenced.
    return Expect(*this, asset) && RequireRoomFor(*asset, GetAmount(count));
}

void AssetProduct::ReceiveProduct(int count)
{
    if (Asset* asset = AssetExtension::ToAssetEntity(reference->output.model)) Give(*asset, GetAmount(count));
}

float LeveledAssetProduct::GetAssetAmountFactor(int count) const
{
    // Reads the level at the time of the call, so the same count can yield another amount after
    // the account's level changes.
    return ContentLevelTable::TradingFactor(Account::i->accountLevel()) * static_cast<float>(count);
}

bool ChestProduct::RequireDeliverable(int) const
{
    return Expect(*this, ChestTable::Find(reference->output.model));
}

void ChestProduct::ReceiveProduct(int count)
{
    // Chests that couldn't be created are left out, so TreatChest gets no null pointers but
    // perhaps fewer chests than `count`.
    std::vector<Chest*> chests;
    for (int i = 0; i < count; ++i)
        if (Chest* chest = Chest::Create(reference->output.model)) chests.push_back(chest);
    TreatChest(chests);
}

void AssetChestProduct::TreatChest(const std::vector<Chest*>& chests)
{
    for (Chest* chest : chests) {
        // This must be a copy, because the chest is disposed of before the content is used.
        const ChestContent content = chest->content();
        chest->Dispose();
        if (Asset* asset = AssetExtension::ToAssetEntity(content.model)) Give(*asset, content.value);
    }
}

void ItemChestProduct::TreatChest(const std::vector<Chest*>& chests)
{
    UINotice::Message SIDs;
    for (const Chest* chest : chests)
        if (const Item* item = Item::Create(chest->content().model)) SIDs.push_back(item->SID());
    // Disposal waits until the loop above has read the contents of all chests.
    for (Chest* chest : chests) chest->Dispose();
    UINotice::Play("UICreateItemNotice", SIDs);
    // Counts the items actually created, not the chests.
    Events::ItemPurchaseCountUpdateRequest.Ask(static_cast<int>(SIDs.size()));
}

void UnitChestProduct::TreatChest(const std::vector<Chest*>& chests)
{
    UINotice::Message SIDs;
    for (const Chest* chest : chests) {
        // Held by reference, so no chest may be disposed of before the second loop.
        const ChestContent& content = chest->content();
        if (const Unit* unit = Unit::Create(true, UnitFactionName::Player, content.model, content.value, 1))
            SIDs.push_back(unit->SID());
    }
    for (Chest* chest : chests) chest->Dispose();
    UINotice::Play("UICreateUnitNotice", SIDs);
    Events::UnitSummonCountUpdateRequest.Ask(static_cast<int>(SIDs.size()));
}

bool UnitProduct::RequireDeliverable(int) const
{
    return Expect(*this, UnitTable::Find(reference->output.model, reference->output.grade));
}

void UnitProduct::ReceiveProduct(int)
{
    const auto& output = reference->output;
    if (const Unit* unit = Unit::Create(true, UnitFactionName::Player, output.model, output.grade, 1))
        UINotice::Play("UICreateUnitNotice", {unit->SID()});
}

void SubscriptionProduct::ReceiveProduct(int)
{
    // The duration is in days: 30 becomes 720 hours.
    Account::i->AddSubscriptionDuration(reference->output.model, TimeSpan::FromHours(reference->output.duration * 24));
}
