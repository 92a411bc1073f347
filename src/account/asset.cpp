/*
 * Keeps the player's amount of each asset, refills it with time and works out whether fees can be
 * paid. Loot, rewards and free portions go through Add() into Set(), which limits the amount,
 * reports the change, raises the lifetime counters and refreshes the badges. OnCreate() connects
 * an asset to the fee handler and, if it refills, to the Update event, on which GetFreeAsset()
 * compares the clock with the saved start of the wait. The extension functions look up assets by
 * model and add up fees; the table picks the class of each new asset.
 */
#include "account/asset.h"

#include "account/account.h"
#include "account/asset_fees.h"
#include "account/asset_kinds.h"
#include "account/condition_menu.h"
#include "common/object_pool.h"
#include "common/translation.h"
#include "core/dates.h"
#include "core/saturated.h"
#include "core/strings.h"
#include "engine/atlas.h"
#include "engine/resources.h"
#include "events/events.h"
#include "items/recipes.h"
#include "shop/loot_particle.h"
#include "shop/product.h"
#include "ui/ui_notice.h"
#include "units/unit_recipes.h"

#include <algorithm>

DEFINE_CLASS(AssetTable)

void AssetReference::SubInitializeData(const InstanceScheme& row)
{
    favicon = {row["favicon_atlas"], row["favicon_sprite"]};
    icon = {row["icon_atlas"], row["icon_sprite"]};
    translation = {row["key_title"], row["key_description"], row["key_color"]};
    supplyMethodData = row["supply_method"];
    seed = row["value_seed"];
    range = {row["value_min"], row["value_max"]};
    freeAssetCooltime = row["free_asset_cooltime"];
    freeAssetAmount = row["free_asset_amount"];
}

// The seed counts as already earned: with a seed of 100, the highest and the total amount also
// start at 100. The wait for the first free portion begins now.
AssetSnapshot::AssetSnapshot(const AssetReference& reference)
    : ModelSnapshot(reference), amount_current(reference.seed), amount_max(reference.seed),
      recent_free_asset_time(ToStamp(WallClock::UtcTicks())), total_amount(reference.seed)
{}

// --- texts

// Translates `own`, the title or description of the asset. For a fragment or a blueprint, translates the shared text
// `ofUnit` or `ofItem` instead, and inserts the name of the unit or item that the asset belongs to.
static std::string TextOf(const Asset& asset, const char* ofUnit, const char* ofItem, const std::string& own)
{
    const TranslationData& terms = asset.translation();
    const char* format = asset.category() == AssetCategory::Fragment    ? ofUnit
                         : asset.category() == AssetCategory::Blueprint ? ofItem
                                                                        : nullptr;
    return format ? TranslationExtensions::Tokenize(format, {"{NAME}", "{DESCRIPTION}", "<BR>"},
                                                    {terms.title, terms.description, "\n"})
                  : Translation::Get(own);
}

std::string Asset::GetTitle() const
{
    return TextOf(*this, ASSET_FRAGMENT_UNIT_SPECIFIC_NAME_FORMAT, ASSET_BLUEPRINT_UNIT_SPECIFIC_NAME_FORMAT,
                  translation().title);
}

std::string Asset::GetDescription() const
{
    std::string text = TextOf(*this, ASSET_FRAGMENT_UNIT_SPECIFIC_DESCRIPTION_FORMAT,
                              ASSET_BLUEPRINT_UNIT_SPECIFIC_DESCRIPTION_FORMAT, translation().description);
    // Keeps the description on one line. TextOf() turns <BR> into a line break, so "a<BR>b" ends
    // up as "a b".
    std::ranges::replace(text, '\n', ' ');
    return text;
}

std::string Asset::ToString() const
{
    return FormatText(LOG_FORMAT_LIST, SID(), category(), currentAmount(), maxAmount(), totalAmount(), totalConsume(),
                      GetTitle(), GetDescription());
}

void Asset::PlayAddedNotice(std::int64_t amount) const
{
    PlayNotice(Translation::Get("Log_Asset_Added_FORMAT", GetTitle(), ToText(amount, format())));
}

void Asset::PlayNotEnoughNotice() const
{
    PlayNotice(Translation::Get("Error_Asset_NotEnough_FORMAT", GetTitle()));
}

void Asset::PlayNotice(const std::string& message) const
{
    UINotice::Message lines{
        StringHighlightExtension::ToHighlightedString(message, {{GetTitle(), translation().color}})};
    // The small picture is used only if its atlas really has the sprite; otherwise the large one
    // is used, and with neither the notice is plain text. The atlas name has to come before the
    // sprite name.
    const Atlas* atlas =
        StringValidationExtension::IsValid(favicon().spriteName) ? Resources::LoadAtlas(favicon().atlasName) : nullptr;
    if (atlas && atlas->Has(favicon().spriteName))
        lines.insert(lines.end(), {favicon().atlasName, favicon().spriteName});
    else if (StringValidationExtension::IsValid(icon().spriteName))
        lines.insert(lines.end(), {icon().atlasName, icon().spriteName});
    UIDefaultNotice::Play(lines);
}

// --- the amount

void Asset::Add(std::int64_t value)
{
    Set(SaturatedPlus(currentAmount(), value));
}

void Asset::Consume(std::int64_t value)
{
    // Doesn't refuse a value that is too high. With 30 held and a lower limit of 0, consuming 50
    // leaves 0, and just the 30 that were really taken count as consumed.
    Set(SaturatedMinus(currentAmount(), value));
}

void Asset::Set(std::int64_t value)
{
    value = NumericExtension::Clamp(value, reference->range.from, reference->range.to);
    const std::int64_t change = SaturatedMinus(value, currentAmount());
    // An asset that is already at its limit ends here, without a save, an event or a change to the
    // counters.
    if (change == 0) return;
    snapshot->amount_current = value;
    SetDirty();
    Events::AssetCurrentAmountChange.Report(this);
    if (change > 0) {
        SetMaxAmount(value);
        SetTotalAmount(SaturatedPlus(totalAmount(), change));
    } else {
        // `change` is negative here, so subtracting it raises the counter: going from 100 to 70
        // gives -30, and a total of 50 becomes 80.
        SetTotalConsume(SaturatedMinus(totalConsume(), change));
    }
    // The badges come last, as they depend on the new amount. A table that doesn't exist yet is
    // passed over.
    if (ItemRecipeTable::i) ItemRecipeTable::i->RefreshNewMark();
    if (UnitRecipeTable::i) UnitRecipeTable::i->RefreshNewMark();
    if (category() == AssetCategory::Scroll && AssetTable::i) AssetTable::i->RefreshNewMark();
    if (category() == AssetCategory::Fragment && ProductTable::i) ProductTable::i->RefreshNewMark();
}

void Asset::Raise(std::int64_t& counter, std::int64_t value, const BusEvent<Ref<Asset>>& event)
{
    // The counters never fall. After a peak of 100, going from 80 to 90 leaves the highest amount
    // at 100, while the total amount rises by 10.
    if (value <= counter) return;
    counter = value;
    SetDirty();
    event.Report(this);
}

void Asset::SetMaxAmount(std::int64_t value)
{
    Raise(snapshot->amount_max, value, Events::AssetMaxAmountChange);
}

void Asset::SetTotalAmount(std::int64_t value)
{
    Raise(snapshot->total_amount, value, Events::AssetTotalAmountChange);
}

void Asset::SetTotalConsume(std::int64_t value)
{
    Raise(snapshot->total_consume, value, Events::AssetTotalConsumeChange);
}

void Asset::Loot(const std::string& SID, const std::string& templateName, int amount, Vector3 position)
{
    // `SID` is matched against the asset's model. The player gets the amount even if nothing can
    // be spawned to show it.
    if (Asset* asset = AssetExtension::ToAssetEntity(SID)) asset->Add(amount);
    SceneObject* dropped = ObjectPool::Spawn(templateName, position, Quaternion());
    if (auto* particle = dropped ? dropped->Get<AssetParticle>() : nullptr) particle->ModifyEntityCount(amount);
}

// --- free portions, which the player gets as time passes

void Asset::OnCreate()
{
    AssetFeeHandler::Listen(*this);
    // This test also keeps GetFreeAsset() from dividing by a cooltime of 0. If the saved time
    // can't be read, the wait starts now.
    if (reference->freeAssetCooltime > 0) {
        if (const auto saved = ParseStamp(snapshot->recent_free_asset_time))
            freeAssetTime = *saved;
        else
            SetFreeAssetTime(WallClock::UtcTicks());
        Listen(Events::Update, {.confirm = Bind<&Asset::GetFreeAsset>(this)});
    }
    Trigger::Register(*this);
}

void Asset::SetFreeAssetTime(std::int64_t utcTicks)
{
    freeAssetTime = utcTicks;
    snapshot->recent_free_asset_time = ToStamp(utcTicks);
    SetDirty();
}

std::int64_t Asset::secondsUntilFreeAsset() const
{
    // Counts whole elapsed seconds: with a cooltime of 600 and 125.9 seconds gone, 475 remain. The
    // result has a meaning only for assets with a cooltime above 0.
    return reference->freeAssetCooltime - (WallClock::UtcTicks() - freeAssetTime) / WallClock::ticksPerSecond;
}

// The wait for a free portion starts again when the asset becomes full, when it stops being full, and when the clock
// was set back.
void Asset::GetFreeAsset()
{
    // Stores the new state and returns the old one. `isFull` starts as false, so an asset that is
    // loaded full restarts its wait on the first update.
    const bool wasFull = std::exchange(isFull, AssetExtension::CheckIsMax(*this));
    const std::int64_t cooltime = reference->freeAssetCooltime * WallClock::ticksPerSecond;
    const std::int64_t portions = (WallClock::UtcTicks() - freeAssetTime) / cooltime;
    const bool isClockSetBack = freeAssetTime > WallClock::UtcTicks();
    if (isFull != wasFull || isClockSetBack) {
        SetFreeAssetTime(WallClock::UtcTicks());
    } else if (portions >= 1) {
        // Moves the start by whole portions, so that the rest of the time isn't lost. With a
        // cooltime of 600 seconds and 1500 gone, the player gets 2 portions and 300 seconds count
        // towards the next.
        SetFreeAssetTime(freeAssetTime + portions * cooltime);
        const std::int64_t amount = reference->freeAssetAmount;
        // Fills up to the limit if the portions don't fit: with room for 25, three portions of 10
        // give 25. An amount above the limit would make the grant negative, hence the lower bound
        // of 0 below.
        const std::int64_t grant = AssetExtension::CheckIsMax(*this, amount, portions)
                                       ? SaturatedMinus(AssetExtension::MaxValue(*this), currentAmount())
                                       : SaturatedTimes(portions, amount);
        Add(std::max<std::int64_t>(grant, 0));
    }
    Events::AssetRestockTimerChange.Report(this);
}

// --- look-ups

Asset* AssetExtension::ToAssetEntity(const std::string& model)
{
    return AssetTable::i ? AssetTable::i->FindInstance([&](const Asset& asset) { return asset.model() == model; })
                         : nullptr;
}

std::int64_t AssetExtension::MaxValue(const Asset& asset)
{
    // This limits the free portions only. Set() still applies the row's own range, whatever the
    // account allows.
    return asset.model() == Asset::stageTicket && Account::i ? Account::i->stageTicketMaxSizeLimit()
                                                             : asset.reference->range.to;
}

bool AssetExtension::CheckIsMax(const Asset& asset, std::int64_t, std::int64_t count)
{
    const std::int64_t room = SaturatedMinus(MaxValue(asset), asset.currentAmount());
    // Divides instead of multiplying, so that a large count can't overflow. With room for 25 and
    // portions of 10, two fit, so a count of 3 returns true. A portion size of 0 returns false
    // before the division.
    return asset.reference->freeAssetAmount > 0 && room / asset.reference->freeAssetAmount < count;
}

// --- payment

bool AssetExtension::CheckAmount(const Asset& asset, std::int64_t amount, int count)
{
    // The product stops at the highest value instead of wrapping round to a small one that the
    // player could pay.
    return amount >= 0 && asset.currentAmount() >= SaturatedTimes(amount, count); // a negative fee would give money
}

bool AssetExtension::CheckAmount(const Asset& asset, Fees fees, int count)
{
    // Adds up first: two fees of 60 are refused with 100 held, though each alone could be paid.
    // Without a fee in this asset the result is false.
    const auto fee = ToMatchingRequirement(fees, asset);
    return fee && CheckAmount(asset, *fee, count);
}

std::optional<AssetRequirement> AssetExtension::ToMatchingRequirement(Fees fees, const Asset& asset)
{
    std::optional<AssetRequirement> whole;
    // The sum is worked out before emplace() replaces the old value that it reads.
    for (const AssetRequirement& fee : fees)
        if (CheckModel(asset, fee)) whole.emplace(fee.model, SaturatedPlus(whole ? whole->amount : 0, fee.amount));
    return whole;
}

std::vector<AssetRequirement> RequirementExtension::FindMissing(AssetExtension::Fees fees)
{
    std::vector<AssetRequirement> missing;
    for (const AssetRequirement& fee : fees) {
        const Asset* asset = AssetExtension::ToAssetEntity(fee.model);
        // The asset was found by this fee's model, so at least one fee matches and the optional
        // has a value. A fee for an unknown asset is tested as it stands.
        const AssetRequirement whole = asset ? *AssetExtension::ToMatchingRequirement(fees, *asset) : fee;
        // Two fees in the same asset give the same sum, which is listed once.
        if (!whole.IsConsumable() && std::ranges::find(missing, whole) == missing.end()) missing.push_back(whole);
    }
    return missing;
}

// --- the table

Coroutine AssetTable::PostprocessReferenceList()
{
    // Needs the condition menus to be there already; names without a menu are left out. It appends
    // to the lists, so a second run would double them.
    for (AssetReference* reference : referenceList())
        for (const std::string& method : reference->supplyMethodData)
            if (ConditionMenuReference* menu = ConditionMenuTable::i ? ConditionMenuTable::Find(method) : nullptr)
                reference->supplyMethod.push_back(menu);
    co_return;
}

// Skips rows whose category is None or All: the player gets no asset for them.
AssetReference* AssetTable::GetReferenceToAllocate(const AssetSnapshot& snapshot) const
{
    return FindReference([&](const AssetReference& row) {
        return row.model == snapshot.model && row.category != AssetCategory::None && row.category != AssetCategory::All;
    });
}

Asset& AssetTable::GetInstanceToAllocate(AssetReference& row, std::shared_ptr<AssetSnapshot> snapshot)
{
    // These three models are tested before the category, so their own classes win whatever
    // category the row has.
    if (row.model == Asset::gold) return CreateInstance<GoldAsset>(&row, snapshot);
    if (row.model == Asset::gems) return CreateInstance<GemAsset>(&row, snapshot);
    if (row.model == Asset::stageTicket) return CreateInstance<TicketAsset>(&row, snapshot);
    switch (row.category) {
    case AssetCategory::Token: return CreateInstance<TokenAsset>(&row, snapshot);
    case AssetCategory::Fragment: return CreateInstance<FragmentAsset>(&row, snapshot);
    case AssetCategory::Ingredient: return CreateInstance<IngredientAsset>(&row, snapshot);
    case AssetCategory::Material: return CreateInstance<MaterialAsset>(&row, snapshot);
    case AssetCategory::Scroll: return CreateInstance<ScrollAsset>(&row, snapshot);
    case AssetCategory::Essense: return CreateInstance<EssenseAsset>(&row, snapshot);
    case AssetCategory::Blueprint: return CreateInstance<BlueprintAsset>(&row, snapshot);
    // A category without a case of its own becomes a CurrencyAsset, with no warning.
    default: return CreateInstance<CurrencyAsset>(&row, snapshot);
    }
}
