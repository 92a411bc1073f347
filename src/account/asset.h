// What the player holds of one currency, token, fragment or material. Some fill up by themselves, also while the game
// is closed. An asset pays its share of every fee that is asked for on the bus: it vetoes a request that it can't
// pay, and says what is missing.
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
    IconData favicon, icon; // the small one and the large one
    TranslationData translation;
    std::vector<std::string> supplyMethodData;
    std::vector<ConditionMenuReference*> supplyMethod; // where more of it can be got
    std::int64_t seed = 0;                             // what a new account begins with
    FromToLong range;                                  // of what he may hold
    std::int64_t freeAssetCooltime = 0;                // seconds from one free portion to the next; 0 for none
    std::int64_t freeAssetAmount = 0;
    std::string format; // of its amounts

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

    // Gives the player what an enemy has dropped, and throws the template of this name where it fell.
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
    std::int64_t maxAmount() const { return snapshot->amount_max; } // the most ever held
    std::int64_t totalAmount() const { return snapshot->total_amount; }
    std::int64_t totalConsume() const { return snapshot->total_consume; }

    // Keeps it within the row's range. Every change is told and saved.
    void Set(std::int64_t value);
    void Add(std::int64_t value);
    void Consume(std::int64_t value); // whoever pays asks first whether there is enough
    // These follow by themselves, and only rise.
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

    bool isFull = false;            // when it last looked
    std::int64_t freeAssetTime = 0; // of the last portion, in UTC ticks
};

class AssetTable : public ReservedDatabase<AssetTable, Asset, AssetSnapshot, AssetReference> {
    CLASS(AssetTable, Database)

    bool usePostprocessReferenceList() const override { return true; }
    Coroutine PostprocessReferenceList() override; // finds the ways of supply
    bool usePostprocessSnapshotList() const override { return true; }
    Coroutine PostprocessSnapshotList() override; // brings the gems of older saves up to date

    // Whether there is a scroll that calls heroes.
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
    // None when there is no such asset.
    static Asset* ToAssetEntity(const std::string& model);
    static std::int64_t MaxValue(const Asset& asset); // up to which it fills by itself
    static bool CheckIsMax(const Asset& asset) { return asset.currentAmount() >= MaxValue(asset); }
    // Whether so many of its free portions don't fit any more. They are always the row's own, whatever `amount` says.
    static bool CheckIsMax(const Asset& asset, std::int64_t amount, std::int64_t count);

    // --- what is paid: whether this asset takes part in it, and whether there is enough of it for so many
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
    // What they ask of it, added up where they name it twice; none when they don't name it.
    static std::optional<AssetRequirement> ToMatchingRequirement(Fees fees, const Asset& asset);
};

struct RequirementExtension {
    // What the player doesn't hold enough of, each asset once, with all that is asked of it.
    static std::vector<AssetRequirement> FindMissing(AssetExtension::Fees fees);
    static bool IsConsumable(AssetExtension::Fees fees) { return FindMissing(fees).empty(); }
    // Takes it, without asking whether it is there.
    static void Consume(const AssetRequirement& requirement);
};
