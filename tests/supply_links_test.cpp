// Tests the links in an asset's details. Each link opens a window where the player can get more of the asset. That
// window must open on top of all others, and closing it must lead back.
#include "account/asset.h"
#include "account/storages.h"
#include "complaints.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "events/events.h"
#include "items/item.h"
#include "items/recipes.h"
#include "screens/altar/ui_alter_craft_tab.h"
#include "screens/altar/ui_alter_unit_fragment_shop_tab.h"
#include "screens/battle/ui_victory_notice.h"
#include "screens/inventory/ui_forge_window.h"
#include "screens/inventory/ui_inventory_asset_tab.h"
#include "screens/lobby/ui_achievement_window.h"
#include "screens/parts/deal.h"
#include "screens/parts/ui_asset_detail_popup.h"
#include "screens/units/ui_unit_window.h"
#include "shop/product.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "started_game.h"
#include "ui/cutscenes/ui_dialog_cutscene.h"
#include "ui/menu.h"
#include "units/unit.h"
#include "units/unit_faction.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

#include <set>

namespace {
// Starts a headless game for each test and drives it as a player would. The helpers open menus by
// name, tap objects and let frames pass so that windows can react. Whether a window is on top is
// judged by where taps would land, so a window that is open but covered counts as hidden.
struct SupplyLinks : testing::Test {
    SupplyLinks()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        // The tests open menus right after a fresh start, so none may depend on progress in the
        // game.
        for (const auto& menu : MenuTable::i->menuDataList) menu->Unlock();
        Find("Map").Open(false); // the first visit starts a dialog
        // Ending the dialog here keeps it from starting in the middle of a test that follows a
        // link to the map.
        StepUntil([] { return UIDialogCutscene::current; });
        UIDialogCutscene::current->Done();
        UIDialogCutscene::current->Close();
        Find("Map").Close();
        FrameLoop::Steps(2);
    }
    static Menu& Find(const std::string& name) { return *MenuTable::FindMenu(name); }
    template <class T>
    static T& Open(const std::string& name)
    {
        // T must exist below the root of the UI once the 20 frames have passed, because the result
        // of the search is dereferenced at once.
        Find(name).Open(false);
        FrameLoop::Steps(20);
        return *UI::i->object().GetBelow<T>();
    }
    static void Tap(const SceneObject& object)
    {
        // A tap that fails is reported with the object's name, but the test goes on.
        EXPECT_TRUE(Input::Tap(object)) << object.name;
        FrameLoop::Steps(20);
    }
    // Returns at how many of 77 points on the screen a tap would reach `page`: 0 if other windows cover the page.
    static int TouchesThatReach(const SceneObject& page)
    {
        int reached = 0;
        // 7 columns from -300 to 300 times 11 rows from -500 to 500 make the 77 points. Steps of
        // 100 are exact in a float, so the last column and row are included.
        for (float x = -300; x <= 300; x += 100)
            for (float y = -500; y <= 500; y += 100)
                for (const SceneObject* each = Input::Receiver({x, y}); each; each = each->Parent())
                    reached += each == &page;
        return reached;
    }
    // Taps the icon of an asset, follows each link in its details, and comes back to the page.
    static void Follow(const SceneObject& icon, const SceneObject& page)
    {
        // The details are opened anew for each link, and once more to find that no link is left.
        // With two links the icon is tapped three times, and the third round only closes the
        // details.
        for (std::size_t link = 0;; ++link) {
            Tap(icon);
            auto* popup = UI::i->object().GetBelow<UIAssetDetailPopup>();
            // A failed assertion leaves only this function. The calling test continues with its
            // next page.
            ASSERT_TRUE(popup) << "there are no details of " << icon.name;
            // The first inactive entry ends the list, so the links in use must stand at its front.
            if (link == popup->supplyMethod.size() || !popup->supplyMethod[link]->object().isActive()) {
                popup->OnClick_CloseButton();
                FrameLoop::Steps(20);
                return;
            }
            // The name and the menus are copied before the tap, because the entry may be gone or
            // changed once its window has opened.
            const std::string name = popup->supplyMethod[link]->title->text;
            const std::vector<Ref<MenuData>> menus = popup->supplyMethod[link]->menuData;
            Tap(popup->supplyMethod[link]->object());
            FrameLoop::Steps(100); // until the map has stopped sliding
            // Not one point may reach the page, so the window must cover it at all 77 of them.
            EXPECT_EQ(TouchesThatReach(page), 0) << name;
            // A link can hold several menus. They are all closed, or one of them could still cover
            // the page.
            for (const Ref<MenuData>& menu : menus) menu->Close();
            FrameLoop::Steps(20);
            // One point is enough here, since a page needn't fill the whole screen.
            EXPECT_GT(TouchesThatReach(page), 0) << "back from " << name;
        }
    }
    // Takes the first such button that the search finds. The page must contain one.
    static const SceneObject& IconIn(const SceneObject& page) { return page.GetBelow<UIAssetDetailButton>()->object(); }
};
}

TEST_F(SupplyLinks, LeadOutOfEachWindowAndBackToTheChosenRecipe)
{
    auto& forge = Open<UIForgeCraftTab>("Forge");
    const Ref<ItemRecipe> recipe =
        ItemRecipeTable::i->FindInstance([](const ItemRecipe& each) { return each.isUnlocked(); });
    forge.OnClick_RecipeIcon(*recipe);
    Follow(IconIn(forge.object()), forge.object());
    // The trips through the links must not have reset the page to another recipe.
    EXPECT_EQ(forge.selectedRecipe, recipe);
    Find("Forge").Close();

    auto& altar = Open<UIAlterCraftTab>("Altar");
    altar.OnClick_RecipeIcon(
        *UnitRecipeTable::i->FindInstance([](const UnitRecipe& each) { return each.isUnlocked(); }));
    Follow(IconIn(altar.object()), altar.object());
    auto& fragments = Open<UIAlterUnitFragmentShopTab>("AltarShop");
    // The product is chosen by its category, so that it is one that belongs to this tab.
    fragments.OnClick_ProductIcon(*ProductTable::i->FindInstance(
        [](const Product& each) { return each.category() == ProductCategory::AlterUnitFragmentShopTab; }));
    Follow(IconIn(fragments.object()), fragments.object());
    Find("Altar").Close();

    // Gives the account some iron, so that the tab has an icon to tap.
    AssetExtension::ToAssetEntity("Material_Iron")->Set(5);
    Open<UIWindow>("Inventory");
    const SceneObject& stores = Open<UIInventoryAssetTab>("InventoryAssetTab").object();
    Follow(stores.GetBelow<UIAssetIcon>()->object(), stores);
}

// While another window lies above, the player gets and loses heroes, items and assets. When that window closes, the one
// below must look as if it had just been opened.
TEST_F(SupplyLinks, LeadBackToWindowsThatAreUpToDate)
{
    const auto isOwn = [](const Unit& unit) {
        return unit.isWritable() && unit.attribute.rank() == UnitRankName::Hero;
    };
    // Both looks at a menu are prepared in the same way, so a difference between them comes from
    // the changes made while it was covered.
    const auto open = [&](Menu& menu) {
        // Otherwise the altar would open with the force of a new recipe instead of the first one.
        for (UnitRecipe* recipe : UnitRecipeTable::i->instanceList) recipe->MarkAsRead();
        menu.Open(false);
        // The unit window needs to be told which unit to show. At least one writable hero must
        // exist for this.
        if (auto* page = UI::i->object().GetBelow<UIUnitWindow>())
            page->Initialize(UnitTable::i->FindInstance(isOwn)->SID(), nullptr);
        FrameLoop::Steps(30);
    };
    // Collects the texts and sprite names of a window. Their order and place don't matter, but
    // their number does: two equal icons differ from one.
    const auto look = [](const Menu& menu) {
        std::multiset<std::string> seen;
        const SceneObject& window = *UI::Find(menu.data->prefab->name);
        for (const auto* label : window.GetAllBelow<Label>())
            if (label->text.find(':') == std::string::npos) seen.insert(label->text); // skips countdowns
        for (const auto* sprite : window.GetAllBelow<Sprite>())
            if (sprite->object().name != "New") seen.insert(sprite->sprite);
        return seen;
    };
    // "Lanterns" has to be left out because it is the window that is laid above the others.
    const std::set<std::string> withoutLinks{"Account", "AltarSalvage", "Lanterns"};
    Menu& above = Find("Lanterns");
    bool isRich = false;
    for (const auto& data : MenuTable::i->menuDataList) {
        Menu& menu = *data->control();
        // A menu without a prefab has no window that `look` could find.
        if (!data->prefab || withoutLinks.contains(data->name)) continue;
        // These two exist before the menu opens, so the window can show them and must drop them
        // after they are disposed.
        Item* sold = Item::Create("Helmet_Rare");
        Unit* sent = Unit::Create(true, UnitFactionName::Player, "Pip", 1, 1);
        open(menu);
        above.Open(false);
        FrameLoop::Steps(2);
        sold->Dispose();
        sent->Dispose();
        Unit::Create(true, UnitFactionName::Player, "Wren", 1, 1);
        Events::FactionEquipItemRequest.Ask(UnitFactionTable::Find(UnitFactionName::Player), 0, 0,
                                            Item::Create("Sword_Epic"));
        Events::ItemCraftCountUpdateRequest.Ask(1);
        // The amounts alternate between 5000 and 0, so from the second menu on each round changes
        // what the round before has set.
        isRich = !isRich;
        for (Asset* asset : AssetTable::i->instanceList) asset->Set(isRich ? 5000 : 0);
        // The changes must be handled while the window is still covered.
        FrameLoop::Steps(2);
        above.Close();
        FrameLoop::Steps(30);
        // If the window still listed "Pip" here, the set would contain a name that is missing
        // after the menu is opened again.
        const auto seen = look(menu);
        menu.Close();
        open(menu);
        EXPECT_EQ(seen, look(menu)) << data->name;
        menu.Close();
        FrameLoop::Steps(2);
    }
    EXPECT_EQ(Complaints(), "");
}

TEST_F(SupplyLinks, LeadOutOfAVictoryReportAndBack)
{
    Stage::Translate(ContextName::Scenario, StageQuality::Normal, 2);
    // The stage must have replaced the lobby and the mask must be gone before the field is read.
    StepUntil([] { return !Stage::currentIsLobby() && !UIMask::isRunning; });
    // The loop below runs over a copy, because deactivating a unit may change the list of active
    // units.
    const std::vector<Ref<Unit>> field(Unit::activeList.begin(), Unit::activeList.end());
    // The enemies of all phases are marked, also of those that haven't begun, so that no later
    // phase holds up the victory.
    for (const auto& phase : Stage::current()->phaseList)
        for (Unit* enemy : phase->enemy.combatant->slot.units()) enemy->isConsumed = true;
    for (const Ref<Unit>& unit : field) unit->Deactivate();
    // Reported once more after the loop, when the field is in its final state. Listeners get no
    // unit with it.
    Events::UnitDeactivate.Report(nullptr);
    FrameLoop::Steps(200);
    const auto* report = UI::i->object().GetBelow<UIVictoryNotice>();
    ASSERT_TRUE(report);
    Follow(IconIn(report->object()), report->object());

    // The report also opens the bag, where the player may learn that the stores are full.
    ShowNoRoom(Storage::inventory);
    FrameLoop::Steps(20);
    const SceneObject* question = UI::Find("UIRoomConfirm");
    ASSERT_TRUE(question);
    Tap(*question->Child("Ways/1"));
    EXPECT_GT(TouchesThatReach(*UI::Find("UIInventoryEquipTab")), 0);
    Find("Inventory").Close();
    FrameLoop::Steps(20);
    EXPECT_GT(TouchesThatReach(report->object()), 0);
}

TEST_F(SupplyLinks, LeadFromAQuestionInTheShopToTheShopAndBack)
{
    // With plenty of gold but no gems, the tap on "Pay" leads to the details of an asset instead
    // of a purchase.
    AssetExtension::ToAssetEntity(Asset::gold)->Set(1'000'000);
    AssetExtension::ToAssetEntity(Asset::gems)->Set(0);
    // The shop is already open below the question, so the link must raise an open window instead
    // of merely opening a new one.
    Open<UIWindow>("Shop");
    Open<UIModule>("ShopTicketTab");
    Storage::stageTicketMax.RequestLevelUp();
    FrameLoop::Steps(20);
    const SceneObject& question = *UI::Find("UIStorageLevelingConfirm");
    Tap(*question.Child("Pay"));
    Tap(UI::i->object().GetBelow<UIAssetDetailPopup>()->supplyMethod.front()->object());
    EXPECT_EQ(TouchesThatReach(question), 0);
    Tap(*UI::Find("UIShopWindow")->Child("Close"));
    EXPECT_GT(TouchesThatReach(question), 0);

    // Nothing has closed the question, so it is now covered by the shop. Asking again must bring
    // it back to the top.
    Open<UIWindow>("Shop");
    Storage::stageTicketMax.RequestLevelUp();
    FrameLoop::Steps(20);
    EXPECT_GT(TouchesThatReach(*UI::Find("UIStorageLevelingConfirm")), 0) << "the old question is below the shop";
}

TEST_F(SupplyLinks, RewardsShowTheirDetailsAndMenusOpenOnTop)
{
    const SceneObject& tasks = Open<UIAchievementWindow>("Quest").object();
    FrameLoop::Steps(40);
    Tap(tasks.GetBelow<UIAssetIcon>()->object());
    ASSERT_TRUE(UI::i->object().GetBelow<UIAssetDetailPopup>());
    UI::CloseUI(UIAssetDetailPopup::className);

    // Opening a menu again brings its window back to the top.
    Open<UIWindow>("Shop");
    EXPECT_EQ(TouchesThatReach(*UI::Find("UIAchievementWindow")), 0);
    Find("Quest").Open(false);
    FrameLoop::Steps(20);
    EXPECT_EQ(TouchesThatReach(*UI::Find("UIShopWindow")), 0);
    Find("Quest").Close();
    FrameLoop::Steps(20);
    // The shop has stayed open below the whole time, so closing the tasks uncovers it.
    EXPECT_GT(TouchesThatReach(*UI::Find("UIShopWindow")), 0);
}
