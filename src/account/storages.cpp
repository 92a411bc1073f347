/*
 * Defines four storages whose limit the player can raise, and the steps that raise it. Each
 * Storage holds the events, account keys and lookup functions of its kind, so that they share the
 * methods below. Levels live in the account's `intData` and bonuses in its `intBlackboard`; the
 * limit is the size in the level's row plus the bonus. RequestLevelUp passes the offer to
 * AskPlayer, while LevelUp stores the new level and reports it.
 */
#include "account/storages.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/translation.h"
#include "core/arithmetic.h"
#include "events/events.h"
#include "items/item_table.h"
#include "shop/chest.h"
#include "ui/ui_notice.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

DEFINE_CLASS(RosterLevelTable)
DEFINE_CLASS(InventoryLevelTable)
DEFINE_CLASS(BagLevelTable)
DEFINE_CLASS(StageTicketMaxLevelTable)

template <class Table>
static StorageLevelReference* FindIn(int level)
{
    // No table means no row, and limit() then counts a size of 0.
    return Table::i ? Table::Find(level) : nullptr;
}

template <class Table>
static int CountIn()
{
    return Table::i ? static_cast<int>(Table::i->instanceList.size()) : 0;
}

static int CountHeroes()
{
    return UnitTable::i ? static_cast<int>(UnitTable::i->FindInstances(&UnitExtension::IsInRoster).size()) : 0;
}

static int CountTickets()
{
    const Asset* tickets = AssetExtension::ToAssetEntity(Asset::stageTicket);
    // What counts here is the amount held of one asset, not a number of instances.
    return tickets ? Truncate<int>(static_cast<double>(tickets->currentAmount())) : 0;
}

// The values are positional, here and in the three storages below, so each must stay in its place.
// The last two find a level's row and count what is held.
const Storage Storage::bag{"Bag",
                           Events::AccountBagLevelUpRequest,
                           Events::AccountBagLevelUpDone,
                           &Events::AccountBonusBagSizeChange,
                           Account::KEY_INT_LEVEL_BAG,
                           Account::KEY_INT_BONUS_BAG_SIZE,
                           "BagWindow_QuotaCounter_{0}",
                           &FindIn<BagLevelTable>,
                           &CountIn<ChestTable>};
const Storage Storage::inventory{"Inventory",
                                 Events::AccountInventoryLevelUpRequest,
                                 Events::AccountInventoryLevelUpDone,
                                 &Events::AccountBonusInventorySizeChange,
                                 Account::KEY_INT_LEVEL_INVENTORY,
                                 Account::KEY_INT_BONUS_INVENTORY_SIZE,
                                 "InventoryWindow_EquipTab_QuotaCounter_{0}",
                                 &FindIn<InventoryLevelTable>,
                                 &CountIn<ItemTable>};
const Storage Storage::roster{"Roster",
                              Events::AccountRosterLevelUpRequest,
                              Events::AccountRosterLevelUpDone,
                              &Events::AccountBonusRosterSizeChange,
                              Account::KEY_INT_LEVEL_ROSTER,
                              Account::KEY_INT_BONUS_ROSTER_SIZE,
                              "DeckWindow_QuotaCounter_{0}",
                              &FindIn<RosterLevelTable>,
                              &CountHeroes};
// Has no bonus key, so bonus() returns 0, and no event for bonus changes.
const Storage Storage::stageTicketMax{"StageTicketMax",
                                      Events::AccountStageTicketMaxLevelUpRequest,
                                      Events::AccountStageTicketMaxLevelUpDone,
                                      nullptr,
                                      Account::KEY_INT_LEVEL_STAGE_TICKET_MAX,
                                      nullptr,
                                      "InventoryWindow_EquipTab_QuotaCounter_{0}",
                                      &FindIn<StageTicketMaxLevelTable>,
                                      &CountTickets};

int Storage::level() const
{
    return Account::i->intData.Get(levelKey);
}

int Storage::bonus() const
{
    // A bonus that was never set isn't in the blackboard and counts as 0.
    const int* added = bonusKey ? Account::i->intBlackboard.Find(bonusKey) : nullptr;
    return added ? *added : 0;
}

int Storage::limit() const
{
    // Example: a row with size 50 and a bonus of 10 give 60.
    const StorageLevelReference* row = Find(level());
    return (row ? row->spec.size : 0) + bonus();
}

std::string Storage::CounterLabel(int current, int max) const
{
    // A storage that is exactly full already shows the MAX text: 49 of 50 is NORMAL, 50 of 50 is
    // MAX.
    return Translation::Get(FormatText(counterFormat, current < max ? "NORMAL" : "MAX"), current, max);
}

std::string Storage::CounterLabel() const
{
    return CounterLabel(size(), limit());
}

static std::string TextOf(const Storage& storage, const char* ending)
{
    return Translation::Get(FormatText("Account_{0}_{1}", storage.name, ending));
}

bool Storage::RequireNextLevel() const
{
    // Shows a notice on failure, so code that only wants to know asks isMaxLevel(), as
    // IsLevelUpConsumable does.
    if (!isMaxLevel()) return true;
    UIDefaultNotice::Play({TextOf(*this, "MaxLevelNotice")});
    return false;
}

void Storage::RequestLevelUp() const
{
    if (!RequireNextLevel()) return;
    StorageLevelReference* row = Find(level());
    if (!row) return;
    // The fee is in the row of the current level, as for StorageLevelUp in asset_fees.cpp. Both
    // sizes include the bonus: rows with 50 and 60 and a bonus of 10 show as 60 and 70. `nextSize`
    // reads the next row without a test and relies on isMaxLevel() being true when there is none.
    AskPlayer({.requestEventName = levelUpRequest,
               .doneEventName = levelUpDone,
               .title = TextOf(*this, "LevelUpConfirm_Title"),
               .description = TextOf(*this, "LevelUpConfirm_Description"),
               .description_MAX = TextOf(*this, "MaxLevelNotice"),
               .currentLevel = level(),
               .currentSize = limit(),
               .nextLevel = level() + 1,
               .nextSize = Find(level() + 1)->spec.size + bonus(),
               .fee = &row->requirement},
              // the video's name in the analytics; the roster's video is called "HeroExpansion"
              FormatText("{0}Expansion", this == &roster ? "Hero" : name));
}

bool Storage::IsLevelUpConsumable() const
{
    const StorageLevelReference* row = isMaxLevel() ? nullptr : Find(level());
    return row && RequirementExtension::IsConsumable(row->requirement);
}

void Storage::LevelUp() const
{
    // Takes no payment here; the assets pay in the confirm step that AssetFeeHandler registers.
    if (!RequireNextLevel()) return;
    SetLevel(level() + 1);
    UIDefaultNotice::Play({TextOf(*this, "Notice_LevelUp")});
}

void Storage::SetLevel(int value) const
{
    // Stored before the report, so listeners that call level() or limit() get the new values.
    Account::i->intData.Set(levelKey, value);
    levelUpDone.Report();
}

void Storage::AddBonus(int amount) const
{
    // Adds to the present bonus: 10 and then 5 make 15.
    Account::i->intBlackboard.Set(bonusKey, bonus() + amount);
    if (bonusChange) bonusChange->Report();
}
