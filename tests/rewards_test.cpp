// Tests the windows for the chests in the bag, for achievements and their rewards, and for the map.
#include "account/account.h"
#include "account/achievement.h"
#include "account/asset.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "events/events.h"
#include "items/item.h"
#include "items/item_table.h"
#include "loaded_city.h"
#include "screens/inventory/ui_bag_window.h"
#include "screens/lobby/ui_achievement_window.h"
#include "screens/lobby/ui_map_window.h"
#include "screens/parts/ui_created_notices.h"
#include "shop/chest.h"
#include "stages/context.h"
#include "stages/stage_table.h"
#include "ui/menu.h"
#include "ui/ui.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <gtest/gtest.h>
#include <set>

namespace {
// Loads the city before each test. The tests then change the account, stages or achievements
// directly and read the result from the open windows.
struct Rewards : testing::Test {
    void SetUp() override { LoadCity(); }

    // Saves a picture after all animations have ended.
    static void Picture(const std::string& name)
    {
        // These frames also move the game on. Tests that call Picture before a check rely on it,
        // for example to finish the opening of chests.
        FrameLoop::Steps(60);
        EXPECT_TRUE(Screen::SavePicture("pictures/" + name + ".png"));
    }
};
}

TEST_F(Rewards, AChestOpensOnceAndOnlyWithRoomForItsContent)
{
    using enum ChestContentType;
    // Each chest holds a kind of content, a model and an amount. Four are put into the bag here,
    // but the one without content disappears, so three icons remain.
    Chest::Get("Chest_Scenario_Magic", {Asset, "Currency_001", 250});
    Chest::Get("Chest_Scenario_Rare", {Item, "Sword_Rare", 1});
    Chest::Get("Chest_Scenario_Epic", {Unit, "Aldra", 3});
    Chest::Get("Chest_Scenario_Normal", {Asset, "None", 0}); // has no content, so it is removed
    auto* window = UI::Open<UIBagWindow>("Windows");
    ASSERT_TRUE(window);
    FrameLoop::Steps(2);
    ASSERT_EQ(window->chestIconList.size(), 3u);
    EXPECT_FALSE(window->emptyNotice->isActive());
    Picture("bag_shut");

    const auto open = [&](int place) { window->chestIconList[place]->OnClick(); };
    const std::int64_t gold = AssetExtension::ToAssetEntity("Currency_001")->currentAmount();
    open(0);
    open(0); // has no effect on an open chest
    EXPECT_EQ(AssetExtension::ToAssetEntity("Currency_001")->currentAmount(), gold + 250);

    while (Account::i->inventorySize() < Account::i->inventorySizeLimit()) Item::Create("Axe_Normal");
    // The inventory is full, so the sword has no place and its chest stays shut. Two chests are
    // left in the bag, this one and the hero's.
    open(1);
    EXPECT_FALSE(window->chestIconList[1]->isOpen);
    EXPECT_EQ(Account::i->bagSize(), 2);
    window->OnClick_PurchaseContainer();
    EXPECT_TRUE(UI::Find("UIStorageLevelingConfirm"));
    UI::CloseUI("UIStorageLevelingConfirm");
    // Frees a single place, just enough for the sword. Opening all can now empty the bag.
    ItemTable::i->instanceList.front()->Dispose();
    window->OnClick_OpenAllChest();
    FrameLoop::Steps(3);
    EXPECT_EQ(Item::Find(window->chestIconList[1]->contentSID)->model(), "Sword_Rare");
    EXPECT_EQ(UnitExtension::ToUnitEntity(window->chestIconList[2]->contentSID)->model(), "Aldra");
    EXPECT_EQ(window->object().GetBelow<UIBagSizeCounter>()->label->text, "0/20");
    EXPECT_TRUE(UICreateUnitNotice::isPlaying());
    EXPECT_FALSE(UICreateItemNotice::isPlaying()) << "the notice for items must wait for the one for heroes";
    // Notices play one after another. Ending the one for heroes lets the one for items begin
    // within two frames.
    UICreateUnitNotice::i()->EndPlay();
    FrameLoop::Steps(2);
    EXPECT_TRUE(UICreateItemNotice::isPlaying());
    UICreateItemNotice::i()->EndPlay();
    Picture("bag_open");

    // Each call adds a chest before it looks at the button. The bag was empty, so the first call
    // sees one chest and the second sees two.
    const auto offersAll = [&] {
        Chest::Get("Chest_Scenario_Magic", {Asset, "Currency_001", 250});
        window->RefreshList();
        return window->OpenAllButton->object().isActive();
    };
    EXPECT_FALSE(offersAll()) << "must not offer to open all if there is only one chest";
    EXPECT_TRUE(offersAll());
}

TEST_F(Rewards, OpeningAllStopsAtTheFirstChestWithoutRoom)
{
    using enum ChestContentType;
    Chest::Get("Chest_Scenario_Magic", {Asset, "Currency_001", 250});
    Chest::Get("Chest_Scenario_Rare", {Item, "Sword_Rare", 1});
    Chest::Get("Chest_Scenario_Magic", {Asset, "Currency_001", 250});
    while (Account::i->inventorySize() < Account::i->inventorySizeLimit()) Item::Create("Axe_Normal");
    auto* window = UI::Open<UIBagWindow>("Windows");
    ASSERT_TRUE(window);
    FrameLoop::Steps(2);
    // Static, because the handler below is stored in PlatformServices and can outlive this test.
    // It reports the video as watched at once, without showing one.
    static int videos = 0;
    PlatformServices::ShowVideo = [](RewardedVideo video) {
        ++videos;
        video.onWatched();
    };
    window->OnClick_OpenAllChest();
    FrameLoop::Steps(2);
    EXPECT_EQ(videos, 0) << "the player is asked first";
    UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>()->OnClick_YES();
    Picture("bag_no_room");
    // Only the first chest is opened, 3 - 1 = 2. The last one holds currency and needs no place,
    // but it lies behind the sword's chest and stays shut as well.
    EXPECT_EQ(Account::i->bagSize(), 2);
    window->OnClick_OpenAllChest();
    EXPECT_EQ(videos, 1) << "a video would open nothing";
}

TEST_F(Rewards, AnAchievementPaysOnceAndItsRowShowsTheNext)
{
    const auto find = [](const char* model) {
        return AchievementTable::i->FindInstance([&](const Achievement& each) { return each.model() == model; });
    };
    auto* window = UI::Open<UIAchievementWindow>("Windows");
    ASSERT_TRUE(window);
    Picture("tasks_new");
    const auto rowOf = [&](auto isWanted) {
        const auto row =
            std::ranges::find_if(window->list, [&](const auto& row) { return isWanted(*row->achievement); });
        return row == window->list.end() ? nullptr : row->Get();
    };
    const auto isCraft = [](const Achievement& achievement) { return achievement.model().starts_with("Craft_"); };
    ASSERT_TRUE(rowOf(isCraft));
    EXPECT_FALSE(rowOf([](const Achievement& achievement) { return achievement.model().starts_with("Burnt_"); }))
        << "must not show achievements of nests that aren't unlocked";
    // This refers to the row, not to its achievement. The row is reused: it moves from Craft_1 to
    // Craft_2 once the reward is taken.
    UIAchievementDetail& craft = *rowOf(isCraft);
    EXPECT_EQ(craft.achievement, find("Craft_1"));
    EXPECT_EQ(craft.progressText->text, "0 / 1");
    EXPECT_FALSE(craft.rewardButton->object().isActive());

    UI::Open<UIBagWindow>("Windows"); // covers the achievements
    FrameLoop::Steps(2);
    // The progress arrives while the achievements are covered, so the row must be up to date once
    // the bag has closed.
    Events::ItemCraftCountUpdateRequest.Ask(1);
    UI::CloseUI(UIBagWindow::className);
    Picture("tasks_done");
    ASSERT_TRUE(craft.rewardButton->object().isActive());
    const std::int64_t gold = AssetExtension::ToAssetEntity("Currency_001")->currentAmount();
    craft.rewardButton->OnClick();
    FrameLoop::Steps(10);
    Picture("tasks_turned");
    EXPECT_EQ(AssetExtension::ToAssetEntity("Currency_001")->currentAmount(), gold + 1000);
    EXPECT_EQ(craft.achievement, find("Craft_2"));
    EXPECT_FALSE(craft.rewardButton->object().isActive());

    UIAchievementDetail& daily = *rowOf([](const Achievement& achievement) {
        return achievement.reference->repeatType == AchievementRepeatType::Daily;
    });
    // Sets the completion directly in the snapshot, so Refresh is called by hand to show it. The
    // date change below must update the row without such a call.
    daily.achievement->snapshot->is_complete = true;
    window->Refresh();
    FrameLoop::Steps(2);
    EXPECT_TRUE(daily.rewardButton->object().isActive());
    Events::DateChange.Report();
    FrameLoop::Steps(2);
    EXPECT_FALSE(daily.rewardButton->object().isActive()) << "must reset on a new day, even while the window is open";
}

TEST_F(Rewards, ANestPaysEvenIfThePlayerHasNotBurntTheOthers)
{
    for (const ContextName nest : {ContextName::DungeonNormal, ContextName::DungeonNightmare})
        ContextExtension::ToContext(nest)->SetEnable(true);
    ContextExtension::ToContext(ContextName::DungeonNightmare)->stageControl.SetMaxStageIdx(StageQuality::Normal, 10);
    // The stage progress was set directly, so the achievements take it over here, before the
    // window builds its list.
    for (Achievement* achievement : AchievementTable::i->instanceList) achievement->CatchUp();
    auto* window = UI::Open<UIAchievementWindow>("Windows");
    ASSERT_TRUE(window);
    FrameLoop::Steps(2);
    const auto row = std::ranges::find_if(window->list, [](const auto& row) { return row->achievement->isDue(); });
    ASSERT_NE(row, window->list.end());
    EXPECT_EQ((*row)->achievement->model(), "Burnt_Bone");
    EXPECT_TRUE(Input::Tap((*row)->rewardButton->object())) << "must be visible, because the red dot promises it";
}

TEST_F(Rewards, UnlockingANightUpdatesTheOpenMap)
{
    auto* window = UI::Open<UIMapWindow>("Windows");
    ASSERT_TRUE(window);
    UIMapWindow_Map& road = *window->qualityList.front().map;
    road.SetFocused(true);
    FrameLoop::Steps(2);
    const UIMapWindow_Spot& second = *road.spotList.at(1);
    EXPECT_FALSE(second.isEnabledSpot());
    road.spotList.at(1)->OnClick();
    EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("MapWindow_Notice_NOT_UNLOCKED"));
    // Unlocks the night through its data alone. The open map must follow without a refresh.
    second.spotData->Unlock();
    EXPECT_TRUE(second.isEnabledSpot());
}

TEST_F(Rewards, TheMapScrollsToTheCurrentNight)
{
    ContextExtension::ToContext(ContextName::Scenario)->stageControl.SetCurrentStage(StageQuality::Normal, 19);
    for (const Ref<SpotData>& spot : MenuTable::i->spotDataList)
        if (spot && spot->quality == StageQuality::Normal && spot->idx <= 19) spot->Unlock();
    auto* window = UI::Open<UIMapWindow>("Windows");
    FrameLoop::Steps(1);
    UIMapWindow_Map& road = *window->qualityList.front().map;
    // Measures how far a night's spot is from the origin of the visible area, upwards or
    // downwards. Nights count from 1 and the list from 0, so night 19 is at index 18.
    const auto distance = [&](int night) {
        return std::abs(road.visibleArea->object().ToLocal(road.spotList.at(night - 1)->object().WorldPosition()).y);
    };
    EXPECT_TRUE(road.scrollView->isEnabled()) << "the scroll view must be enabled, or the road could leave the window";
    // The first frame must already show the road near the current night; the rest of the way may
    // take up to 100 frames.
    EXPECT_LT(distance(19), 750);
    FrameLoop::Steps(100);
    EXPECT_LT(distance(19), 5);
    EXPECT_TRUE(road.spotList.at(18)->object().GetBelow<UIMapParticle>()) << "it is marked";
    // The next two checks separate neighbouring nights: 19 has no boss, 20 at index 19 has one.
    EXPECT_FALSE(road.spotList.at(18)->boss);
    EXPECT_EQ(road.spotList.at(19)->boss->sprite, "Raider");
    if (SceneObject* story = SceneObject::Find("UIDialogCutscene_001")) story->SetActive(false);
    Picture("map");
}

TEST_F(Rewards, ADifficultyTabOpensOnceThePreviousDifficultyIsWon)
{
    auto* window = UI::Open<UIMapWindow>("Windows");
    ASSERT_TRUE(window);
    FrameLoop::Steps(2);
    Toggle& nightmare = *window->qualityList.at(1).tab;
    // The switch is refused while Normal isn't won, so the toggle stays off. The same call works
    // after the progress below is set.
    nightmare.SetValue(true);
    EXPECT_FALSE(nightmare.Value());
    ContextExtension::ToContext(ContextName::Scenario)->stageControl.SetMaxStageIdx(StageQuality::Normal, 200);
    nightmare.SetValue(true);
    EXPECT_TRUE(nightmare.Value());
    EXPECT_EQ(window->qualityList.at(1).map->quality, StageQuality::Nightmare);
    // The third difficulty is still locked, because only progress in Normal was set. Choosing it
    // leaves Nightmare too and ends at Normal.
    window->qualityList.at(2).tab->SetValue(true);
    EXPECT_FALSE(nightmare.Value() || window->qualityList.at(2).tab->Value());
    EXPECT_TRUE(window->qualityList.at(0).tab->Value() && window->qualityList.at(0).map->object().isActive())
        << "a locked difficulty leads back to Normal";
}

TEST_F(Rewards, AllEnemiesOfAStageAreShownSideBySide)
{
    auto* window = UI::Open<UIMapWindow>("Windows");
    ASSERT_TRUE(window);
    FrameLoop::Steps(60); // the first visit starts a dialog
    UIMapWindow_StageInfo& info = *window->stageInfo;
    // Shows the panel directly instead of tapping a night, so that one panel can go through all
    // stages.
    info.object().SetActive(true);
    if (SceneObject* story = SceneObject::Find("UIDialogCutscene_001")) story->SetActive(false);
    for (const std::string& language : Translation::languageList()) {
        Translation::SetLanguage(language);
        // Starts empty for each language, so there is one picture per language and number of
        // enemies.
        std::set<std::size_t> counts;
        for (const StageReference* stage : StageTable::i->referenceList()) {
            info.Refresh(*stage);
            EXPECT_NE(info.levelLabel->text, "");
            // Enemies at the same position fall together in the set. Three enemies of which two
            // overlap give 2 places, not 3, and the check fails. Entries left over from the
            // previous stage at other positions would raise the number instead.
            std::set<std::pair<float, float>> places;
            for (const auto* enemy : info.object().GetAllBelow<UIMapWindow_StageInfo_EnemyInfo>())
                places.emplace(enemy->object().position.x, enemy->object().position.y);
            const std::size_t enemies = UIMapWindow_StageInfo::FindEnemies(*stage).size();
            EXPECT_EQ(places.size(), enemies) << stage->MID;
            // Text length differs between languages, so each label must keep a font of at least 28
            // in all of them.
            for (const auto* label : info.object().GetAllBelow<Label>())
                EXPECT_GE(label->ShownFont(), 28) << label->text;
            if (counts.insert(enemies).second) Picture(FormatText("enemies/{0}-{1}", language.substr(0, 2), enemies));
        }
    }
}
