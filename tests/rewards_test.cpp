// What the player collects: the chests in the bag.
#include "account/account.h"
#include "account/asset.h"
#include "items/chest.h"
#include "items/item.h"
#include "items/item_table.h"
#include "loaded_tables.h"
#include "platform/screen.h"
#include "screens/inventory/ui_bag_window.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <gtest/gtest.h>

namespace {
struct Rewards : testing::Test {
    void SetUp() override
    {
        Screen::OpenHeadless(720, 1280);
        AddManagers();
        Clone(*Resources::Template("Managers/UI"));
        InstallSettings();
        Account::i = &CreateAsset<Account>();
        std::vector<std::string> tables = ShippedTables();
        tables.insert(tables.begin(), "UnitFactionTable");
        tables.emplace_back("MenuTable");
        LoadTables(tables);
    }

    static void Picture(const std::string& name)
    {
        FrameLoop::Steps(60);
        EXPECT_TRUE(Screen::SavePicture("pictures/" + name + ".png"));
    }
};
}

TEST_F(Rewards, AChestShowsWhatWasInItAndStaysShutWithoutRoom)
{
    using enum ChestContentType;
    Chest::Get("Chest_Scenario_Magic", {Asset, "Currency_001", 250});
    Chest::Get("Chest_Scenario_Rare", {Item, "Sword_Rare", 1});
    Chest::Get("Chest_Scenario_Epic", {Unit, "Aldra", 3});
    Chest::Get("Chest_Scenario_Normal", {Asset, "None", 0}); // of nothing: thrown away
    auto* window = UI::Open<UIBagWindow>("Windows");
    ASSERT_TRUE(window);
    FrameLoop::Steps(2);
    ASSERT_EQ(window->chestIconList.size(), 3u);
    Picture("bag_shut");

    const auto open = [&](int place) { window->chestIconList[place]->OnClick(); };
    const std::int64_t gold = AssetExtension::ToAssetEntity("Currency_001")->currentAmount();
    open(0);
    open(0); // only once
    EXPECT_EQ(AssetExtension::ToAssetEntity("Currency_001")->currentAmount(), gold + 250);

    while (Account::i->inventorySize() < Account::i->inventorySizeLimit()) Item::Create("Axe_Normal");
    open(1);
    EXPECT_FALSE(window->chestIconList[1]->isOpen);
    EXPECT_EQ(Account::i->bagSize(), 2);
    ItemTable::i->instanceList.front()->Dispose();
    window->OnClick_OpenAllChest();
    FrameLoop::Steps(3);
    EXPECT_EQ(Item::Find(window->chestIconList[1]->contentSID)->model(), "Sword_Rare");
    EXPECT_EQ(UnitExtension::ToUnitEntity(window->chestIconList[2]->contentSID)->model(), "Aldra");
    EXPECT_EQ(Account::i->bagSize(), 0);
    Picture("bag_open");
}
