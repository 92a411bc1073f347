// The menu table makes its rows from assets and remembers what the player has unlocked.
#include "core/job.h"
#include "data/trigger.h"
#include "platform/frame_loop.h"
#include "platform/save_package.h"
#include "ui/menu.h"

#include <gtest/gtest.h>

TEST(MenuTable, ListedAssetsHaveSavedMenus)
{
    SceneObject& managers = SceneObject::Create("Managers");
    managers.Add<Trigger>();
    managers.Add<Job>();
    MenuData& shop = CreateAsset<MenuData>();
    shop.name = "ShopWindow";
    SpotData& spot = CreateAsset<SpotData>();
    spot.name = "Scenario_1";
    spot.isAlwaysUnlocked = true;
    MenuTable& asset = CreateAsset<MenuTable>();
    asset.menuDataList = {&shop};
    // The braces nest a list of parts, each of which holds a list of spots.
    asset.spotDataPartList = {{{&spot}}};
    // An asset has no control until a table that lists it is installed.
    EXPECT_EQ(shop.control(), nullptr);

    FrameLoop::StartRoutine(Database::Install({&asset}));
    Database::EnqueueJobs();
    Job::i->Run("");
    FrameLoop::Step(0.02f);
    // One menu and one spot make two instances. The test stops here if they are missing, because
    // the lines below use their controls.
    ASSERT_EQ(MenuTable::i->instanceList.size(), 2u);
    EXPECT_EQ(MenuTable::i->spotDataList.size(), 1u);
    EXPECT_FALSE(shop.control()->isUnlocked());
    EXPECT_TRUE(spot.control()->isUnlocked());

    // Marking comes before unlocking, so the saved is_new shows that the unlocked menu counts as
    // new all the same.
    shop.control()->MarkAsRead();
    shop.control()->SetUnlock(true);
    // Changes are saved when this event is reported. The test sends it by hand instead of running
    // another frame.
    Trigger::i->Report("LateUpdate");
    MenuSnapshot saved;
    ASSERT_TRUE(FromRecord(*SavePackage::Load("Default/Menu.txt", "ShopWindow"), saved));
    EXPECT_TRUE(saved.isUnlocked);
    EXPECT_TRUE(saved.is_new);
}
