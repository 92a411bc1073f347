// The player's account: everything about him that belongs to no table row, as values under keys. It is
// installed once the agreements are accepted, before the tables load, and decides whose save files are in
// use. What changes in a frame is saved once at its end.
//
//   Account::i->intData.Get(Account::KEY_INT_LEVEL_BAG)
//   Account::i->boolData.Set(Account::KEY_BOOL_TUTORIAL_COMPLETED, true);
#pragma once

#include "account/account_keys.h"
#include "account/account_snapshot.h"
#include "account/storages.h"
#include "core/dates.h"
#include "core/modifiable_value.h"
#include "core/triggerable_dictionary.h"
#include "core/unit_enums.h"
#include "data/account_identity.h"
#include "engine/data_asset.h"
#include "events/trigger.h"

class Deck;
class UnitFaction;

class Account : public DataAsset, public AccountIdentity, public AccountKeys, public ITriggerEventListener {
    CLASS(Account, DataAsset)

    static inline Account* i = nullptr; // none before the first install

    static constexpr const char* defaultID = "Default"; // of a player who hasn't signed in

    // --- saved values, by key. Reading an absent key adds nothing.
    AccountSnapshot snapshot;
    TriggerableDictionary<std::string, int> intData;
    TriggerableDictionary<std::string, std::int64_t> longData;
    TriggerableDictionary<std::string, float> floatData;
    TriggerableDictionary<std::string, double> doubleData;
    TriggerableDictionary<std::string, std::string> stringData;
    TriggerableDictionary<std::string, bool> boolData;

    // --- values that end with the process
    OrderedMap<std::string, int> intBlackboard;
    OrderedMap<std::string, std::int64_t> longBlackboard;
    OrderedMap<std::string, float> floatBlackboard;
    OrderedMap<std::string, double> doubleBlackboard;
    OrderedMap<std::string, std::string> stringBlackboard;
    OrderedMap<std::string, bool> boolBlackboard;
    bool openMapOnEnterLobby = false; // set by a battle that leads back to the lobby

    Account();

    // Makes a copy of the asset the account in use, in place of an earlier one, and finds or begins the
    // player's saved record. A save without heroes whose tutorial was never completed begins anew, with all its
    // files.
    static Coroutine Install(Ref<Account> asset);
    // The full name of an identity's record: "Default/Account.txt?tag=AccountSnapshot".
    static std::string GetIdentifier(std::string_view ID);
    static std::string IDENTIFIER() { return GetIdentifier(ID); }
    // Whether somebody has played here who hadn't signed in, and whose save is still his own.
    static bool HasGuestPlayed();

    // Queues what follows the loading of the tables, such as handing out the first units.
    static void EnqueueJobs();
    // Writes the record now.
    void Save();

    bool TutorialCompleted() const { return boolData.Get(KEY_BOOL_TUTORIAL_COMPLETED); }
    void SetTutorialComplete();

    // --- who the player is
    std::string nickname() const;
    void SetNickname(const std::string& name);
    UnitFaction* faction() const; // his side in battle
    // Of his side: what multiplies the gold and the chests that enemies drop.
    ModifiableFloat& GoldFactor() const;
    ModifiableFloat& ChestChance() const;
    float GetCoreHealth() const; // of his keep

    // --- level and experience, which only grow (account_levels.h)
    int accountLevel() const { return intData.Get(KEY_INT_LEVEL_ACCOUNT, 1); }
    std::int64_t accountExp() const { return longData.Get(KEY_LONG_EXP_ACCOUNT); }
    bool isMaxLevel() const;
    std::int64_t GetCurrentExp() const; // within the level
    std::int64_t GetRequireExp() const; // from the level to the next
    void AddAccountExp(std::int64_t amount);
    int contentLevel() const { return intData.Get(KEY_INT_LEVEL_CONTENT, 1); }
    std::int64_t contentExp() const { return longData.Get(KEY_LONG_EXP_CONTENT); }
    int blackMarketLevel() const { return intData.Get(KEY_INT_LEVEL_BLACKMARKET, 1); }
    void SetBlackMarketLevel(int value) { intData.Set(KEY_INT_LEVEL_BLACKMARKET, value); } // of the next offers

    int vipLevel() const { return intData.Get(KEY_INT_VIP_LEVEL, 1); } // vip_level.h
    int vipExp() const { return intData.Get(KEY_INT_VIP_EXP); }
    void GetVipExp(int amount); // rises by one level at most; asked again, even for 0, by the next

    // --- stores (storages.h): how much is in them, how much fits, and both for a label
    int bagLevel() const { return intData.Get(KEY_INT_LEVEL_BAG); }
    int bagSize() const { return Storage::bag.size(); }
    int bagSizeLimit() const { return Storage::bag.limit(); }
    std::string bagSizeCounterLabel() const { return Storage::bag.CounterLabel(); }
    int inventoryLevel() const { return intData.Get(KEY_INT_LEVEL_INVENTORY); }
    int inventorySize() const { return Storage::inventory.size(); }
    int inventorySizeLimit() const { return Storage::inventory.limit(); }
    std::string inventorySizeCounterLable() const { return Storage::inventory.CounterLabel(); }
    int rosterLevel() const { return intData.Get(KEY_INT_LEVEL_ROSTER); }
    int rosterSize() const { return Storage::roster.size(); }
    int rosterSizeLimit() const { return Storage::roster.limit(); }
    std::string rosterSizeCounterLabel() const { return Storage::roster.CounterLabel(); }
    int stageTicketMaxLevel() const { return intData.Get(KEY_INT_LEVEL_STAGE_TICKET_MAX); }
    int stageTicketMaxSize() const { return Storage::stageTicketMax.size(); }
    int stageTicketMaxSizeLimit() const { return Storage::stageTicketMax.limit(); }
    bool stageTicketMaxExceed() const { return stageTicketMaxSize() >= stageTicketMaxSizeLimit(); }
    std::string stageTicketMaxSizeCounterLabel() const { return Storage::stageTicketMax.CounterLabel(); }
    void SetBagSizeLevel(int value) { Storage::bag.SetLevel(value); }
    void SetInventoryLevel(int value) { Storage::inventory.SetLevel(value); }
    void SetRosterLevel(int value) { Storage::roster.SetLevel(value); }
    void SetStageTicketMaxLevel(int value) { Storage::stageTicketMax.SetLevel(value); }
    // Each asks the player whether the store shall grow.
    void RequestBagLevelUp() { Storage::bag.RequestLevelUp(); }
    void RequestInventoryLevelUp() { Storage::inventory.RequestLevelUp(); }
    void RequestRosterLevelUp() { Storage::roster.RequestLevelUp(); }
    void RequestStageTicketMaxLevelUp() { Storage::stageTicketMax.RequestLevelUp(); }

    // --- how often he did what achievements count. They grow by requests such as "ItemCraftCountUpdateRequest".
    int itemPurchaseCount() const { return intData.Get(KEY_INT_ITEM_PURCHASE_COUNT); }
    int itemCraftCount() const { return intData.Get(KEY_INT_ITEM_CRAFT_COUNT); }
    int itemSalvageCount() const { return intData.Get(KEY_INT_ITEM_SALVAGE_COUNT); }
    int unitSummonCount() const { return intData.Get(KEY_INT_UNIT_SUMMON_COUNT); }
    int unitCraftCount() const { return intData.Get(KEY_INT_UNIT_CRAFT_COUNT); }
    int unitSalvageCount() const { return intData.Get(KEY_INT_UNIT_SALVAGE_COUNT); }

    // --- subscriptions, by their models
    TimeSpan GetSubscriptionExpireRemainTime(const std::string& model) const; // zero once it has ended
    // From its end, or from now on.
    void AddSubscriptionDuration(const std::string& model, TimeSpan time);

    // --- comforts in battle: unlocked or subscribed to, and switched on
    bool autoSkillCastSubscriptionSubscribed() const;
    bool battleSpeedSubscriptionSubscribed() const;
    bool isAutoSkillCast() const
    {
        return autoSkillCastSubscriptionSubscribed() && boolData.Get(KEY_BOOL_AUTO_SKILL_CAST);
    }
    bool useBoostBattleSpeed() const
    {
        return battleSpeedSubscriptionSubscribed() && boolData.Get(KEY_BOOL_USE_BOOST_BATTLE_SPEED);
    }
    void ToggleAutoSkillCast(bool on) { boolData.Set(KEY_BOOL_AUTO_SKILL_CAST, on); }
    void ToggleBoostBattleSpeed(bool on) { boolData.Set(KEY_BOOL_USE_BOOST_BATTLE_SPEED, on); }
    // The other way round, for whom it is there.
    void ToggleAutoSkillCast();
    void ToggleBoostBattleSpeed();
    void SetUnlockAutoSkillCast(bool value);
    void SetUnlockBattleSpeed(bool value);
    bool isAutoRepeatStage = false;      // after a victory the stage begins anew
    void SetAutoRepeatStage(bool value); // and tells everybody
    void SetOpenMapOnEnterLobby(bool value) { openMapOnEnterLobby = value; }

    // --- the scenario: the chosen line-ups, and how far the player came
    int scenarioCombatantDeckIndex() const { return intData.Get(KEY_INT_DECK_INDEX_SCENARIO_COMBATANT); }
    int scenarioTurretDeckIndex() const { return intData.Get(KEY_INT_DECK_INDEX_SCENARIO_TURRET); }
    int scenarioCoreDeckIndex() const { return intData.Get(KEY_INT_DECK_INDEX_SCENARIO_CORE); }
    Deck* currentScenarioDeck() const;
    StageQuality GetScenarioMaxStageQuality() const;
    int GetScenarioMaxStageIndex() const;
    std::string GetScenarioMaxStageText() const;
    static constexpr const char* difficultyStringFormat = "MapWindow_Difficulty_{0}"; // text of a StageQuality

    // --- the orders of lists (sort_keys.h). They change by requests such as "ChangeUnitSortMethodRequest".
    AssetSortMethod assetSortMethod() const { return SortMethod<AssetSortMethod>(KEY_INT_SORT_METHOD_ASSET); }
    ItemSortMethod inventoryEquipSortMethod() const
    {
        return SortMethod<ItemSortMethod>(KEY_INT_INVENTORY_EQUIP_SORT_METHOD);
    }
    ItemRecipeSortMethod itemRecipeSortMethod() const
    {
        return SortMethod<ItemRecipeSortMethod>(KEY_INT_ITEM_RECIPE_SORT_METHOD);
    }
    UnitSortMethod rosterSortMethod() const { return SortMethod<UnitSortMethod>(KEY_INT_SORT_METHOD_ROSTER); }
    UnitSortMethod turretSortMethod() const { return SortMethod<UnitSortMethod>(KEY_INT_SORT_METHOD_FORTRESS); }
    ChestSortMethod bagSortMethod() const { return SortMethod<ChestSortMethod>(KEY_INT_SORT_METHOD_BAG); }

    // --- choices that hold before there is an account, kept with the device's preferences
    // How the player signed in: 0 not, 1 as a guest, 2 with the game-services platform.
    static void ChangeSocialMode(int mode);
    static bool CheckAgreementStatus(std::string_view tag);
    static void ChangeAgreementStatus(std::string_view tag, bool value);

    void OnDestroy() override;

private:
    static inline bool isDirty = false; // a saved value changed since the last write

    static Coroutine Uninstall();
    void Initialize();
    void MoveGuestSave();
    bool LoadRecord();
    void BeginRecord();
    void OnChanged() { isDirty = true; }
    void SaveRoutine();

    static Coroutine AccountLevelInitialize();
    static Coroutine VipLevelInitialize();
    static Coroutine AllocateUnits();
    static Coroutine GetDailyReward();

    template <class Method>
    Method SortMethod(const char* key) const
    {
        return static_cast<Method>(intData.Get(key));
    }

    // What it does on requests; it hears them in the order in which they are listed there.
    void ListenToRequests();
    void ListenToStorage(const Storage& storage);
    void ListenToCounter(const char* key, const BusEvent<int>& request, const BusEvent<>& done);
    template <class Method>
    void ListenToSorting(const char* key, const BusEvent<Method>& request, const BusEvent<>& done);
    void UpdateUnitSortMethod();
    void UpdateNickname();
    bool CheckUnitIsBot() const;
    void AddUnitAccountExp();
    void CoreLevelUp();
    bool CheckFocusingScenarioCombatantDeck() const;
    void SetScenarioCombatantDeckIndex();
    void CheckCouponKey();
    void CheckDailyReward();
};

namespace AccountExtension {
// Anything but white space.
bool IsValidNickname(std::string_view text);
// The file of a settings asset in a folder: ToWorldSettingPath<UISettings>("Settings/").
std::string ToWorldSettingPath(std::string_view typeName, std::string_view basePath);
template <class Settings>
std::string ToWorldSettingPath(std::string_view basePath)
{
    return ToWorldSettingPath(Settings::className, basePath);
}
// Whether his content experience is enough for the row of his level (account_levels.h).
bool CanLevelUp(const Account& account);
}
