// Tests when achievements are complete, in which order they pay their rewards, and when they start over.
#include "account/achievement.h"

#include "account/account.h"
#include "account/asset.h"
#include "complaints.h"
#include "engine/game_time.h"
#include "events/events.h"
#include "items/item_table.h"
#include "items/recipes.h"
#include "loaded_tables.h"
#include "stages/context.h"
#include "time_zone.h"
#include "ui/cutscenes/dialog.h"

#include <gtest/gtest.h>

namespace {
// The four text parameters are inserted as they are, so a caller has to write an ampersand inside
// them as an entity. `more` goes in after the group index, which is 1 for each row, and carries
// optional tags such as sub_idx, system or repeat_type.
std::string Row(const std::string& model, const std::string& condition, const std::string& reward,
                const std::string& more = "")
{
    return "<Item><model>" + model + "</model><condition>" + condition + "</condition><reward>" + reward +
           "</reward><group_idx>1</group_idx>" + more + "</Item>";
}

class Achievements : public testing::Test {
protected:
    static constexpr const char* system = "<system>True</system>";

    void SetUp() override
    {
        // The clock stands one hour before midnight. Advancing it by two hours therefore lands on
        // the next day, at 1:00.
        WallClock::Set(WallClock::ToTicks({2031, 3, 7, 23, 0, 0, 0, 0}));
        AddManagers();
    }

    // Replaces the rows and then restarts. Calling it a second time within a test imitates an
    // update of the game, because the progress made so far is expected to carry over to the new
    // rows.
    static void Load(const std::string& rows)
    {
        WriteTable("AchievementTable", rows);
        WriteTable("AssetTable",
                   "<Item><model>Gold</model><category>Currency</category><value_max>1000000</value_max></Item>");
        WriteTable("DialogTable", "<Item><model>Talk</model><prefab>Talk</prefab></Item>");
        Start();
    }
    // Imitates closing and reopening the game: a new Account asset is installed and the tables are
    // loaded again. Progress that is still there afterwards can't have come from the old objects.
    static void Start()
    {
        FrameLoop::StartCoroutine(Account::Install(&CreateAsset<Account>()));
        // The installation runs as a coroutine, so it needs some frames before the next line may
        // use Account::i.
        FrameLoop::Steps(4);
        Account::i->SetTutorialComplete();
        LoadTables({"AssetTable", "DialogTable", "AchievementTable"});
    }

    static Achievement& Find(const std::string& model)
    {
        // The result is dereferenced without a check, so the model must be in the loaded table.
        // The tests look an achievement up again after each restart instead of keeping the
        // reference.
        return *AchievementTable::i->FindInstance([&](const Achievement& each) { return each.model() == model; });
    }
    static std::int64_t gold() { return AssetExtension::ToAssetEntity("Gold")->currentAmount(); }
    // Reports newly crafted items, not a total. Reports add up, so 3 followed by 4 counts as 7.
    static void Count(int crafted) { Events::ItemCraftCountUpdateRequest.Ask(crafted); }
    // Does what the player does to claim a reward. Only rows without the system flag need it;
    // system rows pay by themselves.
    static void Collect(Achievement& achievement) { Events::GetReward.Ask(&achievement); }
};
}

TEST_F(Achievements, CountProgressAndPayOnceWhenCollected)
{
    Load(
        Row("Craft", "ItemCraftCount?amount=5", "AddAsset?model=Gold&amp;amount=30, AddAsset?model=Gold&amp;amount=4") +
        Row("Nothing", "ItemCraftCount?amount=0", "None"));
    // An amount of 0 has no meaningful quotient, so the progress has to be 1 rather than the
    // result of 0 / 0.
    EXPECT_EQ(Find("Nothing").condition->GetProgressValue(), 1);
    Achievement& craft = Find("Craft");
    // 3 of 5 gives 0.6. The next report raises the count to 7, but the text must stop at "5 / 5".
    Count(3);
    EXPECT_EQ(craft.condition->GetProgressText(), "3 / 5");
    EXPECT_FLOAT_EQ(craft.condition->GetProgressValue(), 0.6f);
    EXPECT_FALSE(craft.isComplete());
    Count(4);
    EXPECT_EQ(craft.condition->GetProgressText(), "5 / 5");
    EXPECT_TRUE(craft.isComplete());
    // The row isn't a system row, so being complete doesn't pay anything yet.
    EXPECT_EQ(gold(), 0);
    Start(); // the completed achievement must survive a restart
    Collect(Find("Craft"));
    // Both entries of the comma-separated reward list are paid by one request: 30 + 4 = 34.
    EXPECT_EQ(gold(), 34);
    EXPECT_TRUE(Find("Craft").isRewarded());
    // The second request comes in the same session and the third after a restart, so both the live
    // state and the restored one must remember the payment.
    Collect(Find("Craft"));
    Start();
    Collect(Find("Craft"));
    EXPECT_EQ(gold(), 34) << "it must pay only once";

    // A later version of the game inserts a new achievement before the completed one.
    Load(Row("New", "CreateUnitList", "None") +
         Row("Craft", "ItemCraftCount?amount=5", "AddAsset?model=Gold&amp;amount=30", "<sub_idx>1</sub_idx>"));
    // The old progress must be attached to the row of the same model, although its sub index has
    // changed. A third instance would mean that it was added beside the rows.
    EXPECT_EQ(AchievementTable::i->instanceList.size(), 2);
    EXPECT_TRUE(Find("Craft").isComplete());
    EXPECT_FALSE(Find("New").isComplete());
}

TEST_F(Achievements, ReportAnInvalidConditionWhenTheyAreLoaded)
{
    for (const char* kind : {"Activate", "Enter", "Fade", "Dissolve"}) {
        // The rank is misspelt on purpose. Each of the four kinds of condition must complain under
        // its own name while the table is loaded, not later when an event arrives.
        Load(Row(kind, FormatText("RankedUnit{0}?context=Scenario&amp;stage=1&amp;faction=Bot&amp;rank=Bosss", kind),
                 "None"));
        EXPECT_NE(Complaints().find(FormatText("RankedUnit{0} (", kind)), std::string::npos);
    }
}

TEST_F(Achievements, PayTheRewardsBehindADialogWhenItIsFinished)
{
    Load(Row("Story", "ItemCraftCount?amount=1",
             "AddAsset?model=Gold&amp;amount=1, OpenDialog?model=Talk, AddAsset?model=Gold&amp;amount=10", system));
    // This meets the condition, and the system row pays at once. The first gold arrives and the
    // dialog opens, which already counts as paid, but the last reward has to wait for the end of
    // the dialog.
    Count(1);
    EXPECT_EQ(gold(), 1);
    EXPECT_EQ(Find("Story").snapshot->reward_state, (std::vector<bool>{true, true, false}));
    Start(); // the game was closed during the dialog
    DialogTable::i->FindFirstInstance()->Finish();
    EXPECT_EQ(gold(), 1) << "the dialog hasn't opened again yet";
    // Any further progress report resumes the list where it stopped and opens the dialog again.
    // The first gold must not be paid a second time.
    Count(1);
    EXPECT_EQ(Find("Story").snapshot->reward_state, (std::vector<bool>{true, true, false}));
    DialogTable::i->FindFirstInstance()->Finish();
    EXPECT_EQ(gold(), 11);
    // With all three rewards paid, another finished dialog has nothing left to release. The reward
    // index then stands one past the last entry, at 3.
    DialogTable::i->FindFirstInstance()->Finish();
    EXPECT_EQ(gold(), 11);
    EXPECT_EQ(Find("Story").rewardIndex(), 3);
}

TEST_F(Achievements, IgnoreDialogsAndNewNamesBeforeTheirConditionIsMet)
{
    const std::string pay = ", AddAsset?model=Gold&amp;amount=10", unmet = "ItemCraftCount?amount=1";
    // Story and Name each hold back 10 gold behind something the player does. Another also asks
    // for a name, so that two rows could react to the same nickname.
    Load(Row("Story", unmet, "OpenDialog?model=Talk" + pay, system) +
         Row("Name", unmet, "CreateNickname" + pay, system) + Row("Another", unmet, "CreateNickname"));
    int changes = 0;
    // Counts how often a name change is confirmed. The callback refers to a local variable, so it
    // has to be unregistered before the test ends.
    TriggerRegistry changed(Events::ChangeNicknameDone, {.confirm = {Trigger::i, [&] { ++changes; }}});
    Trigger::Register(changed);
    const auto talkAndChooseAName = [] {
        DialogTable::i->FindFirstInstance()->Finish();
        Events::CheckValidNickname.Ask("Odo");
    };
    talkAndChooseAName();
    // Neither the dialog nor the name may release gold while no item has been crafted, although
    // the name itself does change.
    EXPECT_EQ(gold(), 0);
    EXPECT_EQ(changes, 1) << "two achievements must not change the name twice";
    Count(1);
    talkAndChooseAName();
    // Now that the conditions are met, the same two actions release 10 gold each.
    EXPECT_EQ(gold(), 20);
    Trigger::Unregister(changed);
}

TEST_F(Achievements, StartOverImmediatelyOrDailyDependingOnTheirRepeatType)
{
    // The first condition name is misspelt on purpose and must be reported without stopping the
    // other rows. Endless is complete from the start, because its required amount is 0, so it pays
    // and starts over without any event.
    Load(Row("Always", "ItemCraftCountt", "None", system) +
         Row("Endless", "AssetTotalAmount?model=Gold&amp;amount=0", "UnlockBattleSpeed",
             "<system>True</system><repeat_type>Infinite</repeat_type>") +
         Row("Daily", "ItemCraftCount?amount=1", "AddAsset?model=Gold&amp;amount=10",
             "<repeat_type>Daily</repeat_type>"));
    EXPECT_NE(Complaints().find("Invalid Achievement Condition Name: ItemCraftCountt"), std::string::npos);
    Count(1);
    Collect(Find("Daily"));
    EXPECT_TRUE(Account::i->boolData.Get(Account::KEY_BOOL_UNLOCK_BATTLESPEED));
    EXPECT_FALSE(Find("Endless").isComplete()) << "it must have started over";
    // A restart on the same day must not reset a daily achievement.
    Start();
    EXPECT_TRUE(Find("Daily").isComplete());
    WallClock::Advance(2 * 3600); // past midnight, with the game closed
    Start();
    EXPECT_FALSE(Find("Daily").isComplete());
    Count(1);
    EXPECT_TRUE(Find("Daily").isComplete());
    // While the game is running, the date event alone must start the achievement over, without a
    // restart and without moving the clock.
    Events::DateChange.Report();
    EXPECT_FALSE(Find("Daily").isComplete());
}

TEST_F(Achievements, StartOverOnceADayWhenDaylightSavingTimeBeginsOrEnds)
{
    SetTimeZoneToBerlin();
    const struct {
        int month, day;
        // Whether a new day begins in Berlin in the 13 hours after 22:30 UTC. That is 23:30 there in March, but already
        // 0:30 in October.
        bool isNextDay;
    } changes[] = {{3, 29, true}, {10, 25, false}};
    for (const auto& [month, day, isNextDay] : changes) {
        WallClock::Set(WallClock::ToTicks({2031, month, day, 22, 30, 0, 0, 0}));
        Load(Row("Daily", "ItemCraftCount?amount=1", "None", "<repeat_type>Daily</repeat_type>"));
        Count(1);
        // The clocks change within these 13 hours. In March it becomes 13:30 on the next day, in
        // October 12:30 on the same day. Counting in hours would treat both cases alike, so the
        // comparison has to use local dates.
        WallClock::Advance(13 * 3600);
        Start();
        EXPECT_EQ(Find("Daily").isComplete(), !isNextDay) << month;
    }
}

TEST_F(Achievements, PayOnceForAStageThatWasWonBeforeTheyExisted)
{
    const std::string night = "StageClear?context=Scenario&amp;quality=Normal&amp;stage=3",
                      pay = "AddAsset?model=Gold&amp;amount=";
    WriteTable("ContextTable", "<Item><model>Scenario</model></Item>");
    // The rewards are different powers of ten, so the sum shows which rows have paid. 1001, for
    // example, can only be Once and Shown.
    Load(Row("Once", night, pay + "1", system) +
         Row("Again", night, pay + "10", "<system>True</system><repeat_type>Infinite</repeat_type>") +
         Row("Daily", night, pay + "100", "<system>True</system><repeat_type>Daily</repeat_type>") +
         Row("Shown", night, pay + "1000"));
    // Unlike Start, this reloads the tables without installing a new account, and it includes the
    // contexts that hold the stage progress.
    const auto start = [] { LoadTables({"AssetTable", "ContextTable", "AchievementTable"}); };
    start();
    // Sets the progress directly instead of winning a stage. A maximum of 5 includes stage 3, so
    // the conditions are met without a new victory.
    ContextExtension::ToContext(ContextName::Scenario)->stageControl.SetMaxStageIdx(StageQuality::Normal, 5);
    FrameLoop::Steps(2);
    for (int i = 0; i < 3; ++i) start();
    // The repeating rows must not pay for the old victory, or each of the three reloads could pay
    // again.
    EXPECT_EQ(gold(), 1);
    EXPECT_TRUE(Find("Shown").isComplete()) << "it must wait for the player to collect it";
    Collect(Find("Shown"));
    FrameLoop::Steps(2);
    for (int i = 0; i < 3; ++i) start();
    EXPECT_TRUE(Find("Shown").isRewarded());
    EXPECT_EQ(gold(), 1001);
}

TEST_F(Achievements, PayOnceADayAfterMovingToAnotherGroup)
{
    std::string row = Row("Daily", "ItemCraftCount?amount=1", "AddAsset?model=Gold&amp;amount=10",
                          "<repeat_type>Daily</repeat_type>");
    Load(row);
    // 12 is the length of the text being replaced, so only the group changes and the model stays
    // the same.
    row.replace(row.find("<group_idx>1"), 12, "<group_idx>2");
    Load(row);
    WallClock::Advance(86400);
    // A day has passed, so the achievement may be earned once more. The clock then stands still,
    // so the second and third rounds must pay nothing, even though the row has changed its group.
    for (int start = 0; start < 3; ++start) {
        Start();
        Count(1);
        Collect(Find("Daily"));
    }
    EXPECT_EQ(gold(), 10);
}

TEST_F(Achievements, UnlockAllRecipesOfARarityIncludingLaterOnes)
{
    Load(Row("Forge", "ItemCraftCount?amount=1", "CreateItem?model=Sword, UnlockItemRecipe?rarity=Rare", system));
    WriteTable(
        "ItemTable",
        "<Item><model>Sword</model><rarity>Rare</rarity></Item><Item><model>Axe</model><rarity>Rare</rarity></Item>"
        "<Item><model>Helmet</model><rarity>Epic</rarity></Item>");
    WriteTable("ItemRecipeTable", "<Item><model>Sword</model><output_model>Sword</output_model></Item>"
                                  "<Item><model>Axe</model><output_model>Axe</output_model></Item>"
                                  "<Item><model>Helmet</model><output_model>Helmet</output_model></Item>");
    // The item tables arrive after the achievements, but still before the condition is met, so the
    // rewards can find the sword and the recipes.
    LoadTables({"ItemTable", "ItemRecipeTable"});
    Count(1);
    std::string unlocked;
    for (const ItemRecipe* recipe : ItemRecipeTable::i->instanceList)
        if (recipe->isUnlocked()) unlocked += recipe->model() + " ";
    // Both rare items are unlocked in table order, while the epic helmet stays locked.
    EXPECT_EQ(unlocked, "Sword Axe ");
    EXPECT_EQ(Account::i->inventorySize(), 1);
    EXPECT_TRUE(Find("Forge").isRewarded());
    EXPECT_TRUE(UINewMark::GetState(NewMarkKey::ItemRecipeUpdated));

    // A later version of the game adds a recipe, and a reward to the achievement.
    WriteTable("ItemRecipeTable", "<Item><model>Sword</model><output_model>Sword</output_model></Item>"
                                  "<Item><model>Spear</model><output_model>Sword</output_model></Item>");
    // The first two rewards were paid before this update. Only the added one may be paid now, so
    // the inventory must still hold a single sword at the end.
    WriteTable("AchievementTable",
               Row("Forge", "ItemCraftCount?amount=1",
                   "CreateItem?model=Sword, UnlockItemRecipe?rarity=Rare, UnlockBattleSpeed", system));
    LoadTables({"AchievementTable", "ItemTable", "ItemRecipeTable"});
    EXPECT_TRUE(
        ItemRecipeTable::i->FindInstance([](const ItemRecipe& each) { return each.model() == "Spear"; })->isUnlocked());
    EXPECT_TRUE(Account::i->battleSpeedSubscriptionSubscribed()) << "it needs no subscription";
    EXPECT_EQ(Account::i->inventorySize(), 1);
}

TEST_F(Achievements, FollowEachOtherByTheirSubIndex)
{
    // The rows are deliberately out of order, and their indices have a gap. The successor of 2 is
    // therefore 7, and the last one has no successor.
    Load(Row("C", "CreateUnitList", "SetTutorialComplete", "<sub_idx>7</sub_idx>") +
         Row("A", "CreateUnitList", "SetTutorialComplete", "<sub_idx>1</sub_idx>") +
         Row("B", "CreateUnitList", "SetTutorialComplete", "<sub_idx>2</sub_idx>"));
    EXPECT_EQ(AccountExtension::FindNextAchievement(Find("A")), &Find("B"));
    EXPECT_EQ(AccountExtension::FindNextAchievement(Find("B")), &Find("C"));
    EXPECT_EQ(AccountExtension::FindNextAchievement(Find("C")), nullptr);
}

// One row of the shipped table completes the tutorial, and another asks for a name. New players need both.
TEST_F(Achievements, ShippedRowsCompleteTheTutorialAndAskForAName)
{
    // No rows are written here, so the rows under test are the shipped ones.
    Start();
    EXPECT_EQ(Complaints(), "");
    // Compares only the last reward of each system row. A name request that is followed by other
    // rewards would not count.
    const auto isLastReward = [](AchievementRewardType type) {
        return AchievementTable::i->ReferenceExists(
            [type](const AchievementReference& row) { return row.system && row.reward.back().app == EnumName(type); });
    };
    EXPECT_TRUE(isLastReward(AchievementRewardType::CreateNickname));
    // Here the first reward matters: entering a context must complete the tutorial before anything
    // else in the list is paid.
    EXPECT_TRUE(AchievementTable::i->ReferenceExists([](const AchievementReference& row) {
        return row.system && row.condition.app == "ContextEnter" && row.reward.front().app == "SetTutorialComplete";
    }));
}
