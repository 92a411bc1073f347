/*
 * Answers the requests that concern the account. ListenToRequests() registers the handlers; a
 * typical one stores the new value under its key and then reports a "Done" event, so listeners to
 * that event already find the new value. Experience takes a longer path: a defeated enemy adds
 * some, AddAccountExp() raises the level as far as the total allows, and each level gained is
 * reported, which in turn raises the core. A new nickname is stored first and then claimed in the
 * ranking, whose answer arrives in OnNicknameClaimed().
 */
#include "account/account.h"
#include "account/account_levels.h"
#include "common/app_preferences.h"
#include "common/platform_services.h"
#include "common/player_name.h"
#include "common/translation.h"
#include "common/translation_key.h"
#include "engine/application.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "events/events.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"

#include <algorithm>

static void RefuseNickname()
{
    UIDefaultNotice::Play({Translation::Get(TranslationKey::ACCOUNT_NICKNAME_INVALIDNICKNAMENOTICE)});
}

// Returns whether the unit is an enemy that wasn't summoned, and whose first UnitFade this is: each further hit on a
// defeated unit reports the event again.
static bool isDefeatedEnemy(const Unit& unit)
{
    return !unit.isCounted && unit.attribute.faction() == UnitFactionName::Bot &&
           std::ranges::find(Unit::summonList, &unit) == Unit::summonList.end();
}

// Keeps FocusScenarioDeck() from acting on turret decks, core decks and other contexts, because it
// writes only the index of the combatant deck.
static bool isScenarioDeck(const Deck& deck)
{
    return deck.context() == ContextName::Scenario && deck.category() == UnitCategoryName::Combatant;
}

void Account::ListenToRequests()
{
    // A valid name isn't stored here. It leads to AccountChangeNickname, whose handler below sets
    // the name.
    Listen(Events::CheckValidNickname,
           {.condition = {this, [] { return AccountExtension::IsValidNickname(Events::CheckValidNickname.Value()); }},
            .confirm = {this, [] { Events::AccountChangeNickname.Ask(); }},
            .abort = {this, &RefuseNickname}});
    Listen(Events::AccountChangeNickname, {.confirm = Bind<&Account::UpdateNickname>(this)});
    ListenToStorage(Storage::stageTicketMax);
    ListenToSorting(KEY_INT_SORT_METHOD_ASSET, Events::ChangeInventoryAssetSortMethodRequest,
                    Events::ChangeInventoryAssetSortMethodDone);
    ListenToStorage(Storage::inventory);
    ListenToSorting(KEY_INT_INVENTORY_EQUIP_SORT_METHOD, Events::ChangeInventorySortMethodRequest,
                    Events::ChangeInventorySortMethodDone);
    ListenToSorting(KEY_INT_ITEM_RECIPE_SORT_METHOD, Events::ChangeItemRecipeSortMethodRequest,
                    Events::ChangeItemRecipeSortMethodDone);
    ListenToStorage(Storage::roster);
    ListenFor(Events::UnitFade, isDefeatedEnemy, [this](const Unit& unit) { AddUnitAccountExp(unit); });
    Listen(Events::ChangeUnitSortMethodRequest, {.confirm = Bind<&Account::UpdateUnitSortMethod>(this)});
    // AddAccountExp() reports this once for each level gained, so a gain of two levels raises the
    // core twice.
    Listen(Events::AccountLevelUp, {.confirm = Bind<&Account::CoreLevelUp>(this)});
    ListenFor(Events::DeckFocusRequest, isScenarioDeck, [this](Deck& deck) { FocusScenarioDeck(deck); });
    ListenToStorage(Storage::bag);
    ListenToSorting(KEY_INT_SORT_METHOD_BAG, Events::ChangeChestSortMethodRequest, Events::ChangeChestSortMethodDone);
    Listen(Events::ApplyCoupon, {.confirm = Bind<&Account::CheckCouponKey>(this)});
    Listen(Events::DateChange, {.confirm = Bind<&Account::CheckDailyReward>(this)});
    ListenToCounter(KEY_INT_ITEM_PURCHASE_COUNT, Events::ItemPurchaseCountUpdateRequest,
                    Events::ItemPurchaseCountUpdateDone);
    ListenToCounter(KEY_INT_ITEM_CRAFT_COUNT, Events::ItemCraftCountUpdateRequest, Events::ItemCraftCountUpdateDone);
    ListenToCounter(KEY_INT_ITEM_SALVAGE_COUNT, Events::ItemSalvageCountUpdateRequest,
                    Events::ItemSalvageCountUpdateDone);
    ListenToCounter(KEY_INT_UNIT_SUMMON_COUNT, Events::UnitSummonCountUpdateRequest, Events::UnitSummonCountUpdateDone);
    ListenToCounter(KEY_INT_UNIT_CRAFT_COUNT, Events::UnitCraftCountUpdateRequest, Events::UnitCraftCountUpdateDone);
    ListenToCounter(KEY_INT_UNIT_SALVAGE_COUNT, Events::UnitSalvageCountUpdateRequest,
                    Events::UnitSalvageCountUpdateDone);
    Listen(Events::UnlockAutoSkillCastRequest, {.confirm = {this, [this] { SetUnlockAutoSkillCast(true); }}});
    Listen(Events::UnlockBattleSpeedRequest, {.confirm = {this, [this] { SetUnlockBattleSpeed(true); }}});
}

// The handlers keep a reference to the storage, so it must live as long as they do, like the
// static members of Storage. A request has no effect unless RequireNextLevel() agrees.
void Account::ListenToStorage(const Storage& storage)
{
    Listen(storage.levelUpRequest, {.condition = {this, [&storage] { return storage.RequireNextLevel(); }},
                                    .confirm = {this, [&storage] { storage.LevelUp(); }}});
}

// The request carries an amount to add, not the new count: with 7 stored, a request of 3 stores
// 10. Only the pointer `key` is kept, so pass one of the constants of AccountKeys.
void Account::ListenToCounter(const char* key, const BusEvent<int>& request, const BusEvent<>& done)
{
    const auto count = [this, key, request, done] {
        intData.Set(key, intData.Get(key) + request.Value());
        done.Report();
    };
    Listen(request, {.confirm = {this, count}});
}

// Stores the method as its number, which SortMethod() casts back. Renumbering such an enumeration
// would therefore change what players have chosen in their saves.
template <class Method>
void Account::ListenToSorting(const char* key, const BusEvent<Method>& request, const BusEvent<>& done)
{
    const auto keep = [this, key, request, done] {
        intData.Set(key, static_cast<int>(request.Value()));
        done.Report();
    };
    Listen(request, {.confirm = {this, keep}});
}

// One request serves two lists, so the category on the blackboard decides which key is written.
// For other categories nothing is stored and no "Done" event follows.
void Account::UpdateUnitSortMethod()
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    const UnitCategoryName category = blackboard.unitSortingCategory;
    if (category != UnitCategoryName::Combatant && category != UnitCategoryName::Turret) return;
    intData.Set(category == UnitCategoryName::Combatant ? KEY_INT_SORT_METHOD_ROSTER : KEY_INT_SORT_METHOD_FORTRESS,
                static_cast<int>(blackboard.unitSortMethod));
    Events::ChangeUnitSortMethodDone.Report();
}

// --- the player's name and faction

std::string Account::nickname() const
{
    // The default name is never stored by this call, but looked up each time until a name has been
    // set.
    return stringData.ContainsKey(KEY_STRING_NICKNAME) ? stringData.Get(KEY_STRING_NICKNAME)
                                                       : Translation::Get(TranslationKey::DEFAULT_ACCOUNT_NICKNAME);
}

bool AccountExtension::IsValidNickname(std::string_view text)
{
    // Tests the text in the form that ToPlayerName() returns, because UpdateNickname() stores that
    // form. One other character anywhere is enough: a result of "# #" fails, and "#a" passes.
    return ToPlayerName(text).find_first_not_of("# ") != std::string::npos;
}

bool AccountExtension::CanLevelUp(const Account& account)
{
    const ContentLevelReference* row = ContentLevelTable::FindForAccountLevel(account.accountLevel());
    // Without rows the answer is false. For a level that has no row, the highest row sets the
    // threshold.
    return row && account.contentExp() >= row->exp;
}

void Account::UpdateNickname()
{
    SetNickname(ToPlayerName(Trigger::i->blackboard.queryingAccountNickname));
}

// Tells the player if the ranking has refused the name that they have chosen on this device. The player keeps the name
// in the game, and can immediately choose another for free. Later answers don't matter: each start asks again, and with
// a save from another computer, the player has the name there.
void Account::OnNicknameClaimed(bool isRanked)
{
    if (!isRanked && stringData.Get(KEY_STRING_NICKNAME_UNANSWERED) != Application::DataFolderID()) return;
    // Cleared on acceptance too, so that a refusal at a later start no longer matches this
    // device's folder and is ignored.
    stringData.Set(KEY_STRING_NICKNAME_UNANSWERED, "");
    if (isRanked) return;
    // Takes back the "Yes" that SetNickname() wrote.
    Preferences::Remove(AppPreferences::NamedTag);
    UIDefaultNotice::Play(true, {"Rank_NameTaken"});
}

void Account::ClaimNickname()
{
    PlatformServices::ClaimRankUserName(nickname(), Bind<&Account::OnNicknameClaimed>(this));
}

// Stores the name as given. Callers other than UpdateNickname() have to apply ToPlayerName() and
// check the name themselves.
void Account::SetNickname(const std::string& name)
{
    stringData.Set(KEY_STRING_NICKNAME, name);
    // Must precede ClaimNickname(): OnNicknameClaimed() ignores a refusal unless this entry names
    // the current data folder.
    stringData.Set(KEY_STRING_NICKNAME_UNANSWERED, Application::DataFolderID());
    Preferences::SetText(AppPreferences::NamedTag, "Yes");
    Events::ChangeNicknameDone.Report();
    Log::Info("设置名称！" + name);
    ClaimNickname();
}

UnitFaction* Account::faction() const
{
    return UnitFactionTable::Find(UnitFactionName::Player);
}

// Needs the player's faction to be loaded, since the result of faction() is dereferenced
// unchecked. The reference is to the faction's own factor, so a change made through it affects the
// faction. The same holds for ChestChance().
ModifiableFloat& Account::GoldFactor() const
{
    return faction()->goldRewardFactor;
}

ModifiableFloat& Account::ChestChance() const
{
    return faction()->chestChance;
}

// --- the core, whose level follows the account's

Unit* Account::core() const
{
    return UnitTable::i ? UnitTable::i->FindInstance([](const Unit& unit) { return unit.isCore(); }) : nullptr;
}

void Account::CoreLevelUp()
{
    if (Unit* own = core()) own->AddLevel(1);
}

float Account::GetCoreHealth() const
{
    const Unit* own = core();
    return own ? own->data.finalized[UnitStat::health] : 0;
}

// --- level and experience

bool Account::isMaxLevel() const
{
    // The last level is the one whose successor has no row. This is also true before the table is
    // loaded, so AddAccountExp() raises no level then.
    return !AccountLevelTable::Find(accountLevel() + 1);
}

// Returns the total experience at which a level begins.
static std::int64_t ExpBelow(int level)
{
    // A row holds the total at which its level ends, so a level begins at the value of the row
    // before it. If row 1 has 100 and row 2 has 250, level 2 begins at 100; with a total of 130,
    // GetCurrentExp() is 30 and GetRequireExp() is 150. Level 1 begins at 0 if there is no row 0.
    const AccountLevelReference* row = AccountLevelTable::Find(level - 1);
    return row ? row->require_exp : 0;
}

std::int64_t Account::GetCurrentExp() const
{
    return accountExp() - ExpBelow(accountLevel());
}

std::int64_t Account::GetRequireExp() const
{
    // The result is 0 if the level has no row, so check it before dividing by it.
    const AccountLevelReference* row = AccountLevelTable::Find(accountLevel());
    return row ? row->require_exp - ExpBelow(accountLevel()) : 0;
}

void Account::AddAccountExp(std::int64_t amount)
{
    longData.Set(KEY_LONG_EXP_ACCOUNT, accountExp() + amount);
    const int before = accountLevel();
    // Climbs one level per pass and reads the level and total anew each time. With thresholds of
    // 100, 250 and 450 in rows 1 to 3, going from 90 to 290 passes the first two and ends at level
    // 3. At the last level the total still grows, but the level stays.
    for (const AccountLevelReference* row = AccountLevelTable::Find(before);
         row && accountExp() >= row->require_exp && !isMaxLevel(); row = AccountLevelTable::Find(accountLevel())) {
        // Both levels are stored before the report, so its handlers see the new ones. The market's
        // level follows from the account level just stored, by integer division: 9 gives 1, 10
        // gives 2 and 25 gives 3. This replaces any value from SetBlackMarketLevel().
        intData.Set(KEY_INT_LEVEL_ACCOUNT, accountLevel() + 1);
        // The black market makes better offers at higher levels.
        intData.Set(KEY_INT_LEVEL_BLACKMARKET, 1 + accountLevel() / 10);
        Events::AccountLevelUp.Report();
    }
    // However many levels were gained, the player sees one notice and the ranking gets one message
    // with the final level.
    if (accountLevel() == before) return;
    UINotice::Play("UIAccountLevelingNotice", {});
    PlatformServices::SendRankLevel(accountLevel());
}

void Account::AddUnitAccountExp(const Unit& unit)
{
    // Enemies that fade outside a stage, or after it has been decided, bring no experience.
    if (!Stage::current() || Stage::current()->isConcluded()) return;
    if (const int exp = UnitExtension::ToAccountExp(unit); exp > 0) AddAccountExp(exp);
}

// --- settings for battles

void Account::ToggleAutoSkillCast()
{
    // The stored switch outlasts the subscription: without one, isAutoSkillCast() is false
    // whatever is stored, and the old choice counts again once the player subscribes. Battle speed
    // works the same way.
    if (autoSkillCastSubscriptionSubscribed()) ToggleAutoSkillCast(!boolData.Get(KEY_BOOL_AUTO_SKILL_CAST));
}

void Account::ToggleBoostBattleSpeed()
{
    if (battleSpeedSubscriptionSubscribed()) ToggleBoostBattleSpeed(!boolData.Get(KEY_BOOL_USE_BOOST_BATTLE_SPEED));
}

// Unlocking doesn't switch the feature on, as that is a separate key. The event is reported even
// if the value is unchanged or false.
void Account::SetUnlockAutoSkillCast(bool value)
{
    boolData.Set(KEY_BOOL_UNLOCK_AUTOSKILLCAST, value);
    Events::UnlockAutoSkillCastDone.Report();
}

void Account::SetUnlockBattleSpeed(bool value)
{
    boolData.Set(KEY_BOOL_UNLOCK_BATTLESPEED, value);
    Events::UnlockBattleSpeedDone.Report();
}

void Account::SetAutoRepeatStage(bool value)
{
    // Set before the report, because the event carries no value and listeners have to read this
    // field.
    isAutoRepeatStage = value;
    Events::SetAutoRepeatStage.Report();
}

// --- the main mode ("Scenario")

Deck* Account::currentScenarioDeck() const
{
    return DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant,
                                 scenarioCombatantDeckIndex());
}

// While DeckBlurDone is reported for the old deck, no deck is the current one.
void Account::FocusScenarioDeck(Deck& deck)
{
    // If the requested deck is already the current one, it is still blurred and then focused
    // again. With no current deck, only the focus is reported.
    if (Deck* old = currentScenarioDeck()) {
        intData.Set(KEY_INT_DECK_INDEX_SCENARIO_COMBATANT, -1);
        Events::DeckBlurDone.Report(old);
    }
    intData.Set(KEY_INT_DECK_INDEX_SCENARIO_COMBATANT, deck.idx());
    Events::DeckFocusDone.Report(&deck);
}

StageQuality Account::GetScenarioMaxStageQuality() const
{
    const Context* scenario = ContextExtension::ToContext(ContextName::Scenario);
    return scenario ? scenario->stageControl.maxStageQuality() : StageQuality::Normal;
}

// Without a Scenario context this is 0, which GetScenarioMaxStageText() shows as no night won.
int Account::GetScenarioMaxStageIndex() const
{
    const Context* scenario = ContextExtension::ToContext(ContextName::Scenario);
    return scenario ? scenario->stageControl.maxStageIdx() : 0;
}

std::string Account::GetScenarioMaxStageText() const
{
    if (GetScenarioMaxStageIndex() == 0) return Translation::Get("Account_BestNight_None");
    // The translation key is built from the quality, so a new StageQuality also needs a text under
    // that pattern. For index 12, the result is that text followed by ", 12".
    return FormatText("{0}, {1}", Translation::Get(FormatText(difficultyStringFormat, GetScenarioMaxStageQuality())),
                      GetScenarioMaxStageIndex());
}
