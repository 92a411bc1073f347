// Tests assets, such as gold and stage tickets (torches): how amounts change, what upgrades cost, and what refills
// while the game is closed. Also tests the rewards of account levels, coupons and VIP levels, which are paid in assets.
#include "account/asset.h"

#include "account/account.h"
#include "account/account_levels.h"
#include "account/collection.h"
#include "account/sort_keys.h"
#include "complaints.h"
#include "engine/game_time.h"
#include "events/events.h"
#include "loaded_tables.h"
#include "time_zone.h"
#include "ui/ui_notice.h"

#include <gtest/gtest.h>
#include <map>

namespace {
// Loads the account and the tables of its assets and levels, as the game does when it starts.
class Assets : public testing::Test {
protected:
    void SetUp() override
    {
        // The clock is set before the account is installed, so that all times the account notes
        // start from a known moment.
        WallClock::Set(WallClock::ToTicks({2031, 3, 7, 22, 0, 0, 0, 0}));
        AddManagers();
        InstallSettings();
        Start();
    }

    // Tests also call this to act as if the game had been closed and opened again: it creates a
    // new account object and loads the tables once more.
    static void Start()
    {
        FrameLoop::StartCoroutine(Account::Install(&CreateAsset<Account>()));
        FrameLoop::Steps(4);
        Account::i->SetTutorialComplete();
        LoadTables({"AssetTable", "ConditionMenuTable", "AccountLevelTable", "ContentLevelTable", "BagLevelTable",
                    "InventoryLevelTable", "RosterLevelTable", "StageTicketMaxLevelTable"});
    }

    // The asset is looked up on each call, so that a test gets the current object after another
    // Start().
    static Asset& Find(const char* model) { return *AssetExtension::ToAssetEntity(model); }

    // Returns which of these events are reported while `action` runs, in order.
    template <class Action>
    static std::string EventsDuring(std::initializer_list<const char*> events, Action action)
    {
        std::string reported;
        // A list never moves its elements when it grows, so each registry keeps its address after
        // it has been registered. All of them are destroyed when this function returns, so they
        // hear nothing after the action.
        std::list<TriggerRegistry> listeners;
        for (const char* event : events)
            Trigger::Register(listeners.emplace_back(
                event, TriggerHandlers{
                           .confirm = {Trigger::i, [&reported, event] { reported += std::string(event) + " "; }}}));
        action();
        return reported;
    }
};
}

TEST_F(Assets, AmountsStayInTheirRangeAndReportEachChange)
{
    Asset& torches = Find(Asset::stageTicket);
    const auto events = {"AssetCurrentAmountChange", "AssetMaxAmountChange", "AssetTotalAmountChange",
                         "AssetTotalConsumeChange"};
    EXPECT_EQ(torches.currentAmount(), 20);
    EXPECT_EQ(EventsDuring(events, [&] { torches.Set(20); }), "");
    // Only 20 torches are there, so 20 are consumed and not 100. The total of consumed torches
    // below counts what was really taken.
    EXPECT_EQ(EventsDuring(events, [&] { torches.Consume(100); }), "AssetCurrentAmountChange AssetTotalConsumeChange ");
    EXPECT_EQ(EventsDuring(events, [&] { torches.Add(5); }), "AssetCurrentAmountChange AssetTotalAmountChange ");
    // The largest possible number must not overflow. The amount stops at 9999, so 9994 of it are
    // added to the 5 torches.
    EXPECT_EQ(EventsDuring(events, [&] { torches.Add(INT64_MAX); }),
              "AssetCurrentAmountChange AssetMaxAmountChange AssetTotalAmountChange ");
    EXPECT_EQ(torches.currentAmount(), 9999);
    EXPECT_EQ(torches.totalConsume(), 20);
    // The total counts all torches ever received: the first 20, then 5, then 9994. Consuming
    // torches doesn't lower it.
    EXPECT_EQ(torches.totalAmount(), 20 + 9999);
}

TEST_F(Assets, TorchesRefillWhileTheGameIsClosed)
{
    // This closes the game for some minutes. After the restart, two frames give the refill time to
    // happen.
    const auto torchesAfter = [](double minutes) {
        WallClock::Advance(60 * minutes);
        Start();
        FrameLoop::Steps(2);
        return Find(Asset::stageTicket).currentAmount();
    };
    Find(Asset::stageTicket).Set(0);
    FrameLoop::Steps(2);
    // A torch takes 10 minutes. The 25 minutes give two and leave 5 over, which become the third
    // torch together with the next 5.
    EXPECT_EQ(torchesAfter(25), 2);
    EXPECT_EQ(torchesAfter(5), 3) << "the time that was left over must count";
    EXPECT_EQ(torchesAfter(0), 3);
    // The 600 minutes would be enough for 60 torches.
    EXPECT_EQ(torchesAfter(600), 20) << "refilling must stop at the limit";
    Find(Asset::stageTicket).Add(10);
    EXPECT_EQ(torchesAfter(600), 30) << "torches above the limit must stay";
    // The noted time now lies more than 20 hours back. These hours were spent at or above the
    // limit, so they must not pay any torches once the amount falls to 5.
    Find(Asset::stageTicket).snapshot->recent_free_asset_time = "3/7/2031 10:00 PM";
    Find(Asset::stageTicket).Set(5);
    FrameLoop::Steps(2);
    // The clock goes back by a whole day. The time noted last now lies in the future, and the
    // refill has to start again from the new time.
    WallClock::Advance(-86400);
    FrameLoop::Steps(2);
    EXPECT_EQ(Find(Asset::stageTicket).currentAmount(), 5);
    EXPECT_EQ(torchesAfter(10), 6) << "setting the clock back must not delay the next torch";

    SetTimeZoneToBerlin();
    WallClock::Set(WallClock::ToTicks({2031, 10, 25, 23, 50, 0, 0, 0}));
    // The torches are first at the limit and then at 0, so that the refill counts from this hour
    // and no earlier time pays.
    for (const int torches : {20, 0}) {
        Find(Asset::stageTicket).Set(torches);
        FrameLoop::Steps(2);
    }
    // Two hours really pass, which is 12 torches. By local time only one hour would seem to pass,
    // and there would be 6.
    EXPECT_EQ(torchesAfter(120), 12) << "the end of daylight saving time must not delay torches";
}

TEST_F(Assets, UpgradesArePaidOnceOrRefused)
{
    Asset &gold = Find(Asset::gold), &diamonds = Find(Asset::gems);
    // The request carries the level that the bag has at the moment, so each call asks for the next
    // one. The result is empty if the upgrade was refused.
    const auto request = [] {
        StorageLevelingData bag;
        bag.currentLevel = Account::i->bagLevel();
        return EventsDuring({"AccountBagLevelUpDone"}, [&] { Events::AccountBagLevelUpRequest.Ask(bag); });
    };
    // The first upgrade of the bag costs 1000 gold and 200 diamonds.
    gold.Set(5000);
    // One diamond is missing. The gold would suffice, but it must stay untouched, because either
    // both prices are paid or neither.
    diamonds.Set(199);
    EXPECT_EQ(request(), "");
    EXPECT_EQ(gold.currentAmount(), 5000);
    EXPECT_EQ(Account::i->bagSizeLimit(), 20);

    diamonds.Set(500);
    EXPECT_EQ(request(), "AccountBagLevelUpDone ");
    EXPECT_EQ(gold.currentAmount(), 4000);
    EXPECT_EQ(diamonds.currentAmount(), 300);
    EXPECT_EQ(Account::i->bagSizeLimit(), 25);
    // Bonuses add up and come on top of the level's own limit: 25 + 5 + 5 = 35.
    Storage::bag.AddBonus(5);
    Storage::bag.AddBonus(5);
    EXPECT_EQ(Account::i->bagSizeLimit(), 35);

    // The first upgrade of the limit for stage tickets costs 1000 gold and 200 diamonds, too.
    StorageLevelingData rack;
    // The level is read once for both requests. The first is refused, so the level is still right
    // for the second.
    rack.currentLevel = Account::i->stageTicketMaxLevel();
    diamonds.Set(199);
    Events::AccountStageTicketMaxLevelUpRequest.Ask(rack);
    EXPECT_EQ(Account::i->stageTicketMaxSizeLimit(), 20);
    diamonds.Set(200);
    Events::AccountStageTicketMaxLevelUpRequest.Ask(rack);
    EXPECT_EQ(Account::i->stageTicketMaxSizeLimit(), 25);
    EXPECT_EQ(diamonds.currentAmount(), 0);

    // The level is written directly, which spares the test all the upgrades in between. No row of
    // the table follows it.
    Account::i->intData.Set(Account::KEY_INT_LEVEL_BAG, 16);
    gold.Set(1'000'000);
    diamonds.Set(1'000'000);
    EXPECT_EQ(request(), "") << "nothing comes after the highest level";
    EXPECT_EQ(gold.currentAmount(), 1'000'000);
    // A negative price must not count as payable, because consuming it would give gold instead of
    // taking it.
    EXPECT_FALSE(AssetRequirement(Asset::gold, -1).IsConsumable());
}

TEST_F(Assets, TheAccountGainsAllLevelsThatItsExperienceAllows)
{
    Account& account = *Account::i;
    // These numbers are totals since the start and not steps from level to level. An account
    // leaves level 1 when its total reaches require(1).
    const auto require = [](int level) { return AccountLevelTable::Find(level)->require_exp; };
    EXPECT_EQ(account.GetRequireExp(), require(1));
    EXPECT_EQ(EventsDuring({"AccountLevelUp"}, [&] { account.AddAccountExp(require(1) - 1); }), "");
    EXPECT_EQ(EventsDuring({"AccountLevelUp"}, [&] { account.AddAccountExp(1); }), "AccountLevelUp ");
    EXPECT_EQ(account.GetCurrentExp(), 0);
    // The total is require(1) before this and exactly require(4) after it. That passes the
    // thresholds of levels 2, 3 and 4, so a single gain reports three events and ends at level 5.
    EXPECT_EQ(EventsDuring({"AccountLevelUp"}, [&] { account.AddAccountExp(require(4) - require(1)); }),
              "AccountLevelUp AccountLevelUp AccountLevelUp ");
    EXPECT_EQ(account.accountLevel(), 5);
    EXPECT_EQ(ContentLevelTable::FindForAccountLevel(5)->idx, 5);
    account.AddAccountExp(1'000'000'000'000);
    EXPECT_TRUE(account.isMaxLevel());
    EXPECT_EQ(EventsDuring({"AccountLevelUp"}, [&] { account.AddAccountExp(1); }), "");
    // Beyond the highest level, the search returns the last row instead of nothing.
    EXPECT_EQ(ContentLevelTable::FindForAccountLevel(account.accountLevel() + 1)->idx, account.accountLevel());
}

TEST_F(Assets, SortingNamesOrderThemByTheChosenMethod)
{
    using enum AssetSortMethod;
    const struct {
        AssetSortMethod method;
        const char *first, *last;
    } orders[] = {
        {Default, Asset::gold, "Fragment_Aurel_5_Legendary_Hero"},
        {RarityDescending, "Fragment_Lume_5_Legendary_Hero", "Fragment_Mosa_1_Normal_Hero"},
        {AmountDescending, Asset::gold, "Fragment_Aurel_5_Legendary_Hero"},
        {AmountAscending, "Material_Iron", Asset::gold},
    };
    // With this much, gold is at one end of the list when amounts decide and at the other end when
    // their order is reversed.
    Find(Asset::gold).Set(1'000'000);
    for (const auto& [method, first, last] : orders) {
        std::map<std::string, std::string> list;
        // The map sorts its keys as plain strings, just as the names are meant to be compared. Its
        // first and last entries are therefore the ends of the sorted list.
        for (const Asset* asset : AssetTable::i->instanceList)
            list[AccountExtension::ToSortingName(*asset, method)] = asset->model();
        EXPECT_EQ(list.begin()->second, first) << EnumName(method);
        EXPECT_EQ(list.rbegin()->second, last) << EnumName(method);
    }
    EXPECT_EQ(AccountExtension::ToNextSortingMethod(Default), Name);
    // The last method leads back to the first, so a button can go round in circles. A value
    // outside the enumeration leads there as well.
    EXPECT_EQ(AccountExtension::ToNextSortingMethod(AmountDescending), Default);
    EXPECT_EQ(AccountExtension::ToNextSortingMethod(AssetSortMethod(9)), Default);
    EXPECT_EQ(AccountExtension::ToButtonLabel(AmountDescending), "数量 多→少");
}

TEST_F(Assets, ACouponPaysOnlyOnce)
{
    Asset& diamonds = Find(Asset::gems);
    const std::int64_t before = diamonds.currentAmount();
    const auto apply = [](const char* code) {
        // The table is loaded again before each attempt, so the record of used coupons must
        // outlast the table's objects.
        LoadTables({"CouponTable"});
        return EventsDuring({"ApplyCouponSuccess"}, [code] { Events::ApplyCoupon.Ask(code); });
    };
    EXPECT_EQ(apply(""), "");
    EXPECT_EQ(apply("lights-on"), "ApplyCouponSuccess ");
    EXPECT_EQ(apply("LIGHTS-ON"), "") << "a used coupon must stay used after a restart";
    EXPECT_EQ(diamonds.currentAmount(), before + 1000);
}

TEST_F(Assets, CollectionsListTheirMembersAndNeedAKnownCategory)
{
    // The second row has a category that doesn't exist. It must be left out without harm to the
    // first.
    WriteTable("CollectionTable", "<Item><model>Towers</model><category>Structure</category>"
                                  "<content>BowTower, BellTower</content></Item>"
                                  "<Item><model>Odd</model><category>7</category></Item>");
    LoadTables({"CollectionTable"});
    ASSERT_EQ(CollectionTable::i->instanceList.size(), 1);
    const Collection& towers = *CollectionTable::i->instanceList.front();
    EXPECT_TRUE(dynamic_cast<const StructureCollection*>(&towers));
    // A member that the player doesn't have yet counts 0, while a model outside the collection
    // gives -1, so the two can be told apart.
    EXPECT_EQ(towers.count("BellTower"), 0);
    EXPECT_EQ(towers.count("Well"), -1);
}

TEST_F(Assets, VipLevelsPayOnceAndKeepTheirBonus)
{
    WriteTable("VipLevelTable", R"(
        <Item><model>One</model><level>1</level><require_exp>100</require_exp><buff_reward>BonusRosterSize?amount=1</buff_reward>
            <instant_reward>AddAsset?model=Currency_002&amp;amount=7</instant_reward></Item>
        <Item><model>Two</model><level>2</level><require_exp>300</require_exp><buff_reward>BonusBagSize?amount=5, None</buff_reward>
            <instant_reward>AddAsset?model=Currency_002&amp;amount=50</instant_reward></Item>)");
    LoadTables({"VipLevelTable"});
    Asset& diamonds = Find(Asset::gems);
    diamonds.Set(0);
    // The account starts at level 1, and 99 is one point short of the 100 that lead to level 2.
    Account::i->GetVipExp(99);
    EXPECT_EQ(Account::i->vipLevel(), 1);
    Account::i->GetVipExp(1);
    EXPECT_EQ(Account::i->vipLevel(), 2);
    // Only the reward of the level just reached is paid. With that of level 1 there would be 57
    // diamonds.
    EXPECT_EQ(diamonds.currentAmount(), 50);
    EXPECT_EQ(Storage::bag.bonus(), 5);
    EXPECT_EQ(Storage::roster.bonus(), 0);
    FrameLoop::Steps(2);

    // This acts as a restart. Bonuses aren't saved, so the new account begins without them.
    FrameLoop::StartCoroutine(Account::Install(&CreateAsset<Account>()));
    FrameLoop::Steps(4);
    EXPECT_EQ(Storage::bag.bonus(), 0);
    LoadTables({"VipLevelTable"});
    // The jobs read the VIP levels, so the table must be loaded before they run.
    Account::EnqueueJobs();
    Job::i->Run("");
    FrameLoop::Steps(3);
    // The jobs apply the bonuses of both levels again, but they don't repeat the instant rewards,
    // so the diamonds stay at 50.
    EXPECT_EQ(Storage::bag.bonus(), 5);
    EXPECT_EQ(Storage::roster.bonus(), 1);
    EXPECT_EQ(diamonds.currentAmount(), 50);
}
