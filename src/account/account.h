// The player's account: all values of the player that belong to no table, stored by key. Install() runs before the
// tables load, because it decides whose save the tables use. Changed values are saved at the end of each frame.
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

    static inline Account* i = nullptr; // `nullptr` before the first Install()

    static constexpr const char* defaultID = "Default"; // used while the player isn't signed in

    // --- saved values, by key. Reading a missing key doesn't add it.
    AccountSnapshot snapshot;
    TriggerableDictionary<std::string, int> intData;
    TriggerableDictionary<std::string, std::int64_t> longData;
    TriggerableDictionary<std::string, float> floatData;
    TriggerableDictionary<std::string, double> doubleData;
    TriggerableDictionary<std::string, std::string> stringData;
    TriggerableDictionary<std::string, bool> boolData;

    // --- values that aren't saved
    OrderedMap<std::string, int> intBlackboard;
    OrderedMap<std::string, std::int64_t> longBlackboard;
    OrderedMap<std::string, float> floatBlackboard;
    OrderedMap<std::string, double> doubleBlackboard;
    OrderedMap<std::string, std::string> stringBlackboard;
    OrderedMap<std::string, bool> boolBlackboard;
    // When the lobby next appears, it opens the map or, after a siege, the window of the nests, unless its guide has
    // news.
    bool openMapOnEnterLobby = false;

    Account();

    // Clones the asset and makes the clone the current account. Loads the player's saved record or begins a new one.
    // Deletes the save and begins a new one if the save has no units and its tutorial was never completed. Keeps the
    // save if some of its records were lost to damage.
    static Coroutine Install(Ref<Account> asset);
    // Returns the full name of an account's record, such as "Default/Account.txt?tag=AccountSnapshot".
    static std::string GetIdentifier(std::string_view ID);
    static std::string IDENTIFIER() { return GetIdentifier(ID); }
    // Returns whether somebody completed the tutorial without signing in, and that save still exists.
    static bool HasGuestPlayed();

    // Queues the jobs that need loaded tables, such as handing out the first units.
    static void EnqueueJobs();
    // Saves the record immediately.
    void Save();

    bool TutorialCompleted() const { return boolData.Get(KEY_BOOL_TUTORIAL_COMPLETED); }
    void SetTutorialComplete();

    // --- the player's name, faction and core
    std::string nickname() const;
    void SetNickname(const std::string& name);
    UnitFaction* faction() const; // the player's faction in battle
    // Return the faction's factors for dropped gold and for the chance of better chests.
    ModifiableFloat& GoldFactor() const;
    ModifiableFloat& ChestChance() const;
    Unit* core() const;          // `nullptr` until the player has one
    float GetCoreHealth() const; // maximum health of the core; 0 if there is no core

    // --- level and experience (account_levels.h). Experience never decreases.
    int accountLevel() const { return intData.Get(KEY_INT_LEVEL_ACCOUNT, 1); }
    std::int64_t accountExp() const { return longData.Get(KEY_LONG_EXP_ACCOUNT); }
    bool isMaxLevel() const;
    std::int64_t GetCurrentExp() const; // experience since the level began
    std::int64_t GetRequireExp() const; // experience from this level to the next
    void AddAccountExp(std::int64_t amount);
    // Nothing raises the content level or its experience yet.
    int contentLevel() const { return intData.Get(KEY_INT_LEVEL_CONTENT, 1); }
    std::int64_t contentExp() const { return longData.Get(KEY_LONG_EXP_CONTENT); }
    int blackMarketLevel() const { return intData.Get(KEY_INT_LEVEL_BLACKMARKET, 1); }
    // The new level takes effect when the market next draws its offers.
    void SetBlackMarketLevel(int value) { intData.Set(KEY_INT_LEVEL_BLACKMARKET, value); }

    int vipLevel() const { return intData.Get(KEY_INT_VIP_LEVEL, 1); } // see vip_level.h
    int vipExp() const { return intData.Get(KEY_INT_VIP_EXP); }
    // Adds VIP experience. Raises the VIP level by one at most; to raise it further, call this again with 0.
    void GetVipExp(int amount);

    // --- storages (storages.h): the level, how much is in the storage, and how much it can hold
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
    // Ask the player to confirm a larger storage and its fee.
    void RequestBagLevelUp() { Storage::bag.RequestLevelUp(); }
    void RequestInventoryLevelUp() { Storage::inventory.RequestLevelUp(); }
    void RequestRosterLevelUp() { Storage::roster.RequestLevelUp(); }
    void RequestStageTicketMaxLevelUp() { Storage::stageTicketMax.RequestLevelUp(); }

    // --- counters for achievements. Requests such as "ItemCraftCountUpdateRequest" raise them.
    int itemPurchaseCount() const { return intData.Get(KEY_INT_ITEM_PURCHASE_COUNT); }
    int itemCraftCount() const { return intData.Get(KEY_INT_ITEM_CRAFT_COUNT); }
    int itemSalvageCount() const { return intData.Get(KEY_INT_ITEM_SALVAGE_COUNT); }
    int unitSummonCount() const { return intData.Get(KEY_INT_UNIT_SUMMON_COUNT); }
    int unitCraftCount() const { return intData.Get(KEY_INT_UNIT_CRAFT_COUNT); }
    int unitSalvageCount() const { return intData.Get(KEY_INT_UNIT_SALVAGE_COUNT); }

    // --- subscriptions; `model` names one, such as "BattleSpeed"
    TimeSpan GetSubscriptionExpireRemainTime(const std::string& model) const; // zero if it has ended
    // Extends the subscription, or starts it now if it has ended.
    void AddSubscriptionDuration(const std::string& model, TimeSpan time);

    // --- settings for automatic skills and faster battles. The player can change each setting after unlocking its
    // feature, or while subscribed to it.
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
    // Flip the setting if the player may use it.
    void ToggleAutoSkillCast();
    void ToggleBoostBattleSpeed();
    void SetUnlockAutoSkillCast(bool value);
    void SetUnlockBattleSpeed(bool value);
    bool isAutoRepeatStage = false;      // after a victory, the stage starts again
    void SetAutoRepeatStage(bool value); // also reports the change
    void SetOpenMapOnEnterLobby(bool value) { openMapOnEnterLobby = value; }

    // --- the main mode ("Scenario"), in which each stage is a night: the chosen decks, and the highest stage won
    int scenarioCombatantDeckIndex() const { return intData.Get(KEY_INT_DECK_INDEX_SCENARIO_COMBATANT); }
    int scenarioTurretDeckIndex() const { return intData.Get(KEY_INT_DECK_INDEX_SCENARIO_TURRET); }
    int scenarioCoreDeckIndex() const { return intData.Get(KEY_INT_DECK_INDEX_SCENARIO_CORE); }
    Deck* currentScenarioDeck() const;
    StageQuality GetScenarioMaxStageQuality() const;
    int GetScenarioMaxStageIndex() const;
    std::string GetScenarioMaxStageText() const;
    static constexpr const char* difficultyStringFormat = "MapWindow_Difficulty_{0}"; // {0}: a StageQuality

    // --- how lists are sorted (sort_keys.h). Requests such as "ChangeUnitSortMethodRequest" set the methods.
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

    // --- choices that are saved in the device's preferences, not in the account
    static void ChangeSocialMode(int mode); // a value of the enumeration Platform
    static bool CheckAgreementStatus(std::string_view tag);
    static void ChangeAgreementStatus(std::string_view tag, bool value);

    void OnDestroy() override;

private:
    static inline bool isDirty = false; // a saved value has changed since the last Save()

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
    static Coroutine SendRankScores();

    template <class Method>
    Method SortMethod(const char* key) const
    {
        return static_cast<Method>(intData.Get(key));
    }

    // Registers the handlers of all requests. Handlers of the same event run in the order of registration.
    void ListenToRequests();
    void ListenToStorage(const Storage& storage);
    void ListenToCounter(const char* key, const BusEvent<int>& request, const BusEvent<>& done);
    template <class Method>
    void ListenToSorting(const char* key, const BusEvent<Method>& request, const BusEvent<>& done);
    void UpdateUnitSortMethod();
    void UpdateNickname();
    void ClaimNickname();
    void OnNicknameClaimed(bool isRanked);
    void AddUnitAccountExp(const Unit& unit);
    void CoreLevelUp();
    void FocusScenarioDeck(Deck& deck);
    void CheckCouponKey();
    void CheckDailyReward();
};

namespace AccountExtension {
// Returns whether the text contains anything but white space and '#', which names in the ranking can't begin with.
bool IsValidNickname(std::string_view text);
// Returns the path of a settings file: ToWorldSettingPath<UISettings>("Settings/") is "Settings/UISettings.xml".
std::string ToWorldSettingPath(std::string_view typeName, std::string_view basePath);
template <class Settings>
std::string ToWorldSettingPath(std::string_view basePath)
{
    return ToWorldSettingPath(Settings::className, basePath);
}
// Returns whether the account's contentExp() is enough for the ContentLevelTable row of the account's level.
bool CanLevelUp(const Account& account);
}
