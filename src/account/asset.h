// An asset: how much the player has of one currency, token, fragment or material. Some assets refill with time, even
// while the game is closed. Assets also pay the fees of requests on the event bus: an asset refuses a request that the
// player can't afford, and shows what is missing.
//
//   Asset* gold = AssetExtension::ToAssetEntity("Currency_001");
//   gold->Add(500);
#pragma once

#include "account/asset_snapshot.h"
#include "core/asset_amounts.h"
#include "core/asset_enums.h"
#include "core/ranges.h"
#include "core/unit_enums.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "engine/geometry.h"
#include "events/bus_event.h"
#include "units/new_mark_keeper.h"

#include <cstdint>
#include <optional>
#include <span>

class AssetTable;
class ConditionMenuReference;

class AssetReference : public InstanceReference {
public:
    std::string model;
    int order = 0;
    AssetCategory category = AssetCategory::None;
    Rarity rarity = Rarity::None;
    IconData favicon, icon; // small and large
    TranslationData translation;
    std::vector<std::string> supplyMethodData;
    std::vector<ConditionMenuReference*> supplyMethod; // lists of the menus where the player can get more
    std::int64_t seed = 0;                             // amount in a new account
    FromToLong range;                                  // least and highest amount
    std::int64_t freeAssetCooltime = 0;                // seconds until the player gets a free portion; 0 for never
    std::int64_t freeAssetAmount = 0;                  // size of a free portion
    std::string format;                                // number format of its amounts

    FIELDS(model, order, category, rarity, format)
    void SubInitializeData(const InstanceScheme& row) override;
};

class Asset : public ReservedInstance<AssetSnapshot, AssetReference, AssetTable>, public ITriggerEventListener {
public:
    using Category = AssetCategory;
    using SortMethod = AssetSortMethod;

    static constexpr const char *gold = "Currency_001", *gems = "Currency_002", *stageTicket = "StageToken_Normal";
    static constexpr const char* LOG_FORMAT_LIST =
        "<color=#FFFFFF>{0}</color> => category:{1} amount:{2}, max:{3}, total:{4}, consumed:{5}\n"
        "<color=#586e75>{6}: {7}</color>";
    static constexpr const char *ASSET_FRAGMENT_UNIT_SPECIFIC_NAME_FORMAT = "Asset_Fragment_Unit_Specific_Name_FORMAT",
                                *ASSET_FRAGMENT_UNIT_SPECIFIC_DESCRIPTION_FORMAT =
                                    "Asset_Fragment_Unit_Specific_Description_FORMAT",
                                *ASSET_BLUEPRINT_UNIT_SPECIFIC_NAME_FORMAT =
                                    "Asset_Blueprint_Item_Specific_Name_FORMAT",
                                *ASSET_BLUEPRINT_UNIT_SPECIFIC_DESCRIPTION_FORMAT =
                                    "Asset_Blueprint_Item_Specific_Description_FORMAT";

    // Gives the player what an enemy has dropped. Spawns the template at `position` to show it.
    static void Loot(const std::string& SID, const std::string& templateName, int amount, Vector3 position);

    using ReservedInstance::ReservedInstance;

    const std::string& model() const { return reference->model; }
    int order() const { return reference->order; }
    AssetCategory category() const { return reference->category; }
    Rarity rarity() const { return reference->rarity; }
    const IconData& favicon() const { return reference->favicon; }
    const IconData& icon() const { return reference->icon; }
    const TranslationData& translation() const { return reference->translation; }
    const std::string& format() const { return reference->format; }
    std::string GetTitle() const; // translated
    std::string GetDescription() const;

    std::int64_t currentAmount() const { return snapshot->amount_current; }
    std::int64_t maxAmount() const { return snapshot->amount_max; } // the highest amount ever held
    std::int64_t totalAmount() const { return snapshot->total_amount; }
    std::int64_t totalConsume() const { return snapshot->total_consume; }

    // Sets the amount, limited to the row's range. Reports and saves the change.
    void Set(std::int64_t value);
    void Add(std::int64_t value);
    void Consume(std::int64_t value); // the caller checks whether there is enough
    // Set() calls these setters. They ignore a value that is lower than the current one.
    void SetMaxAmount(std::int64_t value);
    void SetTotalAmount(std::int64_t value);
    void SetTotalConsume(std::int64_t value);

    std::int64_t secondsUntilFreeAsset() const;

    void PlayAddedNotice(std::int64_t amount) const;
    void PlayNotEnoughNotice() const;

    void OnCreate() override;
    std::string ToString() const override;

private:
    void GetFreeAsset();
    void SetFreeAssetTime(std::int64_t utcTicks);
    void PlayNotice(const std::string& message) const;
    void Raise(std::int64_t& counter, std::int64_t value, const BusEvent<Ref<Asset>>& event);

    bool isFull = false;            // whether the asset was full at the last update
    std::int64_t freeAssetTime = 0; // when the current wait for a free portion began, in UTC ticks
};

class AssetTable : public ReservedDatabase<AssetTable, Asset, AssetSnapshot, AssetReference> {
    CLASS(AssetTable, Database)

    bool usePostprocessReferenceList() const override { return true; }
    Coroutine PostprocessReferenceList() override; // fills `supplyMethod` from `supplyMethodData`

    // Shows a badge while the player has a scroll that summons heroes.
    NewMarkKeeper newMark{NewMarkKey::ExistSummonScroll, [this] {
                              return InstanceExists([](const Asset& asset) {
                                  return asset.category() == AssetCategory::Scroll && asset.currentAmount() > 0 &&
                                         asset.model().find("SummonScroll") != std::string::npos;
                              });
                          }};
    void RefreshNewMark() { newMark.Refresh(); }

protected:
    AssetReference* GetReferenceToAllocate(const AssetSnapshot& snapshot) const override;
    Asset& GetInstanceToAllocate(AssetReference& reference, std::shared_ptr<AssetSnapshot> snapshot) override;
};

struct AssetExtension {
    // Returns `nullptr` if there is no such asset.
    static Asset* ToAssetEntity(const std::string& model);
    static std::int64_t MaxValue(const Asset& asset); // the player gets free portions up to this amount
    static bool CheckIsMax(const Asset& asset) { return asset.currentAmount() >= MaxValue(asset); }
    // Returns whether `count` free portions would exceed MaxValue(). Ignores `amount`: the table sets the size
    // of a portion.
    static bool CheckIsMax(const Asset& asset, std::int64_t amount, std::int64_t count);

    // --- payment. CheckModel returns whether a fee asks for this asset, and CheckAmount whether the player can pay it
    // `count` times.
    using Fees = std::span<const AssetRequirement>;
    static bool CheckModel(const Asset& asset, const std::string& model) { return asset.model() == model; }
    static bool CheckModel(const Asset& asset, const AssetRequirement& fee) { return CheckModel(asset, fee.model); }
    static bool CheckModel(const Asset& asset, Fees fees) { return ToMatchingRequirement(fees, asset).has_value(); }
    static bool CheckAmount(const Asset& asset, std::int64_t amount, int count);
    static bool CheckAmount(const Asset& asset, const AssetRequirement& fee, int count)
    {
        return CheckAmount(asset, fee.amount, count);
    }
    static bool CheckAmount(const Asset& asset, Fees fees, int count);
    // Returns the sum of all fees in this asset, or `nullopt` if no fee names it.
    static std::optional<AssetRequirement> ToMatchingRequirement(Fees fees, const Asset& asset);
};

struct RequirementExtension {
    // Returns the fees that the player can't pay, added up for each asset.
    static std::vector<AssetRequirement> FindMissing(AssetExtension::Fees fees);
    static bool IsConsumable(AssetExtension::Fees fees) { return FindMissing(fees).empty(); }
    // Pays without checking whether there is enough.
    static void Consume(const AssetRequirement& requirement);
};
