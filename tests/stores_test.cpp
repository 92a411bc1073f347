// Tests the windows of inventory and forge: equipping, locking, salvaging, crafting and reforging items.
#include "account/account.h"
#include "account/asset.h"
#include "common/battle_settings.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/screen.h"
#include "engine/widgets/scroll_view.h"
#include "items/item_table.h"
#include "items/recipes.h"
#include "loaded_city.h"
#include "screens/inventory/ui_forge_window.h"
#include "screens/inventory/ui_inventory_asset_tab.h"
#include "screens/inventory/ui_inventory_equip_deck.h"
#include "screens/inventory/ui_inventory_equip_detail.h"
#include "screens/inventory/ui_inventory_equip_list.h"
#include "screens/inventory/ui_item_detail_module.h"
#include "screens/parts/ui_created_notices.h"
#include "stages/deck.h"
#include "ui/menu.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_faction.h"

#include <gtest/gtest.h>

namespace {
// Plays through the inventory and the forge as a player would, and compares what the windows show
// with the items, assets and account behind them. Tests first set up items and amounts, then open
// a window and its tab by their menus, and tap objects found by path or by the SID of an icon.
// Clicks go directly to the objects, and a few frames run after each one, since lists and details
// may follow a change only then. References of type Ref turn false when their item is gone, which
// is how tests notice a salvaged item.
struct Stores : testing::Test {
    void SetUp() override { LoadCity(); }

    // The window has to open before its tab, hence the order of the loop. The result is
    // dereferenced unchecked, so `Tab` must be the type that belongs to the menu `tab`.
    template <class Tab>
    Tab& Open(const char* window, const char* tab)
    {
        for (const char* menu : {window, tab}) {
            MenuTable::FindMenu(menu)->Open(false);
            FrameLoop::Steps(3);
        }
        return *UI::i->object().GetBelow<Tab>();
    }
    // Taps an object, even if something covers it.
    static void Tap(const SceneObject& object, const std::string& path)
    {
        SceneObject* tapped = object.Descendant(path);
        // An ASSERT leaves only this function, so after a failure here the test itself goes on.
        ASSERT_TRUE(tapped && tapped->isActive()) << path;
        tapped->SendClick();
        FrameLoop::Steps(2);
    }
    // Finds the entry by the SID of its icon, as its place in the list changes with sorting and
    // filters. It returns right after the click, because the click may rebuild the list that the
    // loop walks through.
    template <class Entry>
    static void Tap(const SceneObject& list, const std::string& SID)
    {
        for (auto* entry : list.GetAllBelow<Entry>())
            if (entry->icon()->SID == SID) {
                entry->object().SendClick();
                FrameLoop::Steps(2);
                return;
            }
        ADD_FAILURE() << "not shown: " << SID;
    }
    static std::int64_t Held(const std::string& model) { return AssetExtension::ToAssetEntity(model)->currentAmount(); }
    // Also moves the game on by 60 frames, so a state that lasts only briefly has to be checked
    // before.
    static void Picture(const std::string& name)
    {
        FrameLoop::Steps(60);
        EXPECT_TRUE(Screen::SavePicture("pictures/" + name + ".png"));
    }
};

using ListIcon = UIInventoryEquipTab_List_UIItemIcon;
using SlotIcon = UIInventoryEquipTab_Slot_UIItemIcon;
}

TEST_F(Stores, ItemsAreEquippedByChoosingTheItemOrTheSlotFirst)
{
    Unit& hero = *Unit::Create(true, UnitFactionName::Player, "Aldra", 3, 1);
    Deck& deck = *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
    // The score is that of the deck, so it needs a hero in it before the items can make a
    // difference.
    deck.slot.SetSlotUnit(0, &hero);
    const Ref<Item> sword = Item::Create("Sword_Rare"), axe = Item::Create("Axe_Epic"),
                    helmet = Item::Create("Helmet_Normal"), amulet = Item::Create("Amulet_Rare");
    auto& tab = Open<UIInventoryEquipTab>("Inventory", "InventoryEquipTab");
    const auto score = [&] { return DeckExtension::ToBattleScore(deck); };
    // Measured before anything is worn, as the base for the comparison below.
    const float bare = score();
    const auto* worn = tab.deck->control();

    // Choose the item first. It goes into the slot that fits.
    Tap<ListIcon>(tab.list->object(), sword->SID());
    // Choosing the item is enough to make it no longer new. It needn't be worn.
    EXPECT_FALSE(sword->isNew());
    Picture("stores_item");
    Tap(tab.detail->object(), "Wear");
    EXPECT_FALSE(tab.detail->object().isActive());
    EXPECT_EQ(worn->GetSlotIndexOf(*sword), 0) << "only one slot fits";
    EXPECT_GT(score(), bare);
    // The six spaces are part of the label's text.
    EXPECT_EQ(tab.deck->battleScoreLabel->text, "      " + ToText(score(), "N0"));

    // Choose the slot first. The list then shows only items that fit.
    Tap(tab.deck->object(), "2");
    int shown = 0;
    // Entries that the filter hides stay in the list but are inactive, so only the active ones are
    // counted.
    for (auto* entry : tab.list->object().GetAllBelow<ListIcon>()) shown += entry->object().isActive();
    EXPECT_EQ(shown, 1);
    Tap<ListIcon>(tab.list->object(), helmet->SID());
    // The slot was chosen before, so the tap on the item equips it at once, without "Wear".
    EXPECT_EQ(worn->GetSlotIndexOf(*helmet), 2);
    // Equipping also ends the filter that the choice of the slot had set.
    EXPECT_EQ(tab.list->filter->chosen, "");

    // If two slots fit, the player chooses one. The item that was there is taken off.
    BattleSettings::i->equipItemCategory[1] = ItemCategory::Weapon;
    Tap<ListIcon>(tab.list->object(), axe->SID());
    // Slots 0 and 1 now both take weapons, so "Wear" can't decide alone and waits for a tap on a
    // slot.
    Tap(tab.detail->object(), "Wear");
    Picture("stores_place");
    // The slot of the helmet doesn't fit. The tap must change nothing and leave the question open,
    // as the next tap answers it.
    Tap<SlotIcon>(tab.deck->object(), helmet->SID());
    EXPECT_FALSE(axe->isEquiped()) << "an axe is no helmet";
    Tap<SlotIcon>(tab.deck->object(), sword->SID());
    EXPECT_EQ(worn->GetSlotIndexOf(*axe), 0);
    EXPECT_FALSE(sword->isEquiped());
    Picture("stores_worn");
    Tap<SlotIcon>(tab.deck->object(), axe->SID());
    Tap(tab.detail->object(), "TakeOff");
    EXPECT_FALSE(axe->isEquiped());

    Tap<ListIcon>(tab.list->object(), amulet->SID());
    Tap(tab.detail->object(), "Wear");
    // The only slot for an amulet is still locked, so "Wear" leads to a question first.
    EXPECT_FALSE(amulet->isEquiped());
    ASSERT_TRUE(UI::Find("UIDefaultConfirm")) << "a video unlocks this slot";
    // This video counts as watched at once, so the slot is unlocked and the amulet equipped within
    // the tap on "Yes".
    PlatformServices::ShowVideo = [](RewardedVideo video) { video.onWatched(); };
    Tap(*UI::Find("UIDefaultConfirm"), "Yes");
    EXPECT_EQ(worn->GetSlotIndexOf(*amulet), 4) << "the chosen item is equipped after the video";
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Stores, ItemsThatWereShownAreNoLongerNew)
{
    const Ref<Item> sword = Item::Create("Sword_Rare"), helmet = Item::Create("Helmet_Normal");
    auto& tab = Open<UIInventoryEquipTab>("Inventory", "InventoryEquipTab");
    tab.list->SetFilter(ItemCategory::Helmet);
    // While the tab is open, the helmet keeps its mark, so that the player can see what is new.
    // Only hiding the tab removes it.
    EXPECT_TRUE(helmet->isNew());
    tab.object().SetActive(false);
    EXPECT_FALSE(helmet->isNew());
    EXPECT_FALSE(sword->isNew()) << "the list had shown it before the filter hid it";
}

TEST_F(Stores, EquippedAndLockedItemsAreNeverSalvaged)
{
    std::vector<Ref<Item>> items;
    // Later lines use these places: 0 is the sword that gets locked, 1 the axe, 2 the helmet that
    // gets equipped, 3 the mace, and 4 the rune, the only epic item.
    for (const char* model : {"Sword_Normal", "Axe_Normal", "Helmet_Normal", "Mace_Normal", "Rune_Epic"})
        items.emplace_back(Item::Create(model));
    auto& tab = Open<UIInventoryEquipTab>("Inventory", "InventoryEquipTab");
    tab.detail->Initialize(*items[0]);
    Tap(tab.detail->object(), "Lock");
    // Exactly one icon shows a lock, so the list follows what was done in the details.
    EXPECT_EQ(std::ranges::count_if(tab.list->object().GetAllBelow<ListIcon>(),
                                    [](auto* entry) { return entry->icon()->lockIcon->object().isActive(); }),
              1);
    ASSERT_TRUE(tab.deck->Equip(*items[2], 2));
    // The details show the axe, which is salvaged later on, to check that they close with it.
    tab.detail->Initialize(*items[1]);
    const std::int64_t gold = Held(Asset::gold);
    const int salvaged = Account::i->itemSalvageCount();

    Tap(tab.list->object(), "Several");
    Tap(tab.list->object(), "Filters/Helmet");
    Tap(tab.list->object(), "Normal");
    // The only item in view is the helmet, and it is worn. The label therefore has no count,
    // although other normal items exist behind the filter.
    EXPECT_EQ(tab.list->salvageLabel->text, Translation::Get("Inventory_Salvage")) << "hidden items aren't chosen";
    // A second tap on the same filter removes it, and all five items are in view again.
    Tap(tab.list->object(), "Filters/Helmet");
    Tap(tab.list->object(), "Normal");
    EXPECT_TRUE(tab.list->rarityButtons[0]->Child("Check")->isActive());
    EXPECT_FALSE(tab.list->rarityButtons[3]->Child("Check")->isActive()) << "the rune isn't chosen";
    // Of the five items, the sword is locked, the helmet worn and the rune epic. The axe and the
    // mace remain, which makes 2.
    EXPECT_EQ(tab.list->salvageLabel->text, Translation::Get("Inventory_SalvageCount_FORMAT", 2));
    tab.detail->Deinitialize();
    Picture("stores_several");
    tab.detail->Initialize(*items[1]);
    Tap(tab.list->object(), "Normal");
    Tap<ListIcon>(tab.list->object(), items[4]->SID());
    Tap(tab.list->object(), "Tools/Salvage");
    // The axe, the mace and the rune make 3. The text names the rune, as it has the highest rarity
    // of them.
    EXPECT_EQ(UI::Find("UIDefaultConfirm")->Get<UIDefaultConfirm>()->description->text,
              Translation::Get("Inventory_SalvageSeveral_Confirm", 3, Translation::Get(items[4]->translation().title)))
        << "it names the best item";
    Tap(*UI::Find("UIDefaultConfirm"), "No");
    // "No" keeps the choice, so this tap takes the rune out of it again. Only the axe and the mace
    // go to the second question.
    Tap<ListIcon>(tab.list->object(), items[4]->SID());
    Tap(tab.list->object(), "Tools/Salvage");
    EXPECT_EQ(Account::i->inventorySize(), 5) << "the player is asked first";
    Picture("stores_question");
    Tap(*UI::Find("UIDefaultConfirm"), "Yes");
    // 5 items less the axe and the mace leave 3: the sword, the helmet and the rune.
    EXPECT_EQ(Account::i->inventorySize(), 3);
    EXPECT_FALSE(items[1]);
    EXPECT_EQ(Held(Asset::gold), gold + 200);
    EXPECT_EQ(Account::i->itemSalvageCount(), salvaged + 2);
    EXPECT_FALSE(tab.detail->object().isActive()) << "the details close together with their item";
    EXPECT_EQ(tab.list->object().GetAllBelow<ListIcon>().size(), 3u);

    // The first tap locks all chosen items, and the second unlocks them.
    Tap(tab.list->object(), "Several");
    // The sword is still locked and the rune isn't. For such a mixed choice the first tap must
    // lock the rune and not unlock the sword.
    for (const int i : {0, 4}) Tap<ListIcon>(tab.list->object(), items[i]->SID());
    Tap(tab.list->object(), "Tools/Lock");
    EXPECT_TRUE(items[4]->isLocked());
    Tap(tab.list->object(), "Tools/Lock");
    // The second tap unlocks both, including the sword that had been locked in the details.
    EXPECT_FALSE(items[0]->isLocked() || items[4]->isLocked());
    // Leaves the choice of several items, so that the details below deal with a single one.
    Tap(tab.list->object(), "Several");

    // Before a rare item is salvaged, the player is asked.
    tab.detail->Initialize(*items[4]);
    Tap(tab.detail->object(), "Salvage");
    Tap(*UI::Find("UIDefaultConfirm"), "No");
    EXPECT_TRUE(items[4]);
    Tap(tab.detail->object(), "Salvage");
    Tap(*UI::Find("UIDefaultConfirm"), "Yes");
    EXPECT_FALSE(items[4]);
    // Two from the list and one from the details make 3. The refused question above must not
    // count.
    EXPECT_EQ(Account::i->itemSalvageCount(), salvaged + 3);
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Stores, AmountsOfAssetsAreUpdatedAndEmptyOnesStay)
{
    // The amount is set before the tab opens, so that iron has an entry there.
    AssetExtension::ToAssetEntity("Material_Iron")->Set(7);
    auto& tab = Open<UIInventoryAssetTab>("Inventory", "InventoryAssetTab");
    const auto entries = tab.object().GetAllBelow<UIInventoryAssetTab_List_UIAssetIcon>();
    const auto iron = std::ranges::find(entries, "Material_Iron", [](auto* entry) { return entry->icon()->SID; });
    ASSERT_NE(iron, entries.end());
    for (const auto* entry : entries) EXPECT_NE(entry->icon()->asset()->category(), AssetCategory::Currency);
    // An amount that falls to 0 while the tab is open must not remove the entry. The next check
    // still reads the same entry.
    AssetExtension::ToAssetEntity("Material_Iron")->Set(0);
    FrameLoop::Steps(2);
    EXPECT_EQ((*iron)->icon()->counter->text, "0");
    (*iron)->object().SendClick();
    Picture("stores_asset");
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Stores, ChangesMadeInAnotherWindowShowAfterItCloses)
{
    // Opens a different window, runs `action` while the tab under test is covered, and closes that
    // window again. The frames at the end let the tab notice what has changed.
    const auto inAnotherWindow = [](auto action) {
        Menu* menu = MenuTable::FindMenu("Lanterns");
        menu->Open(false);
        FrameLoop::Steps(2);
        action();
        menu->Close();
        FrameLoop::Steps(3);
    };
    // Counts icons of items and of assets together, so the same check serves the equipment, the
    // assets and the forge.
    const auto shows = [](const UIModule& tab, const std::string& SID) {
        return std::ranges::count(tab.object().GetAllBelow<UIItemIcon>(), SID, &UIItemIcon::SID) +
               std::ranges::count(tab.object().GetAllBelow<UIAssetIcon>(), SID, &UIAssetIcon::SID);
    };
    // The tab opens with one item and loses it, so the notice has to appear in a list that wasn't
    // empty at first.
    Item& last = *Item::Create("Sword_Normal");
    const auto& equipment = Open<UIInventoryEquipTab>("Inventory", "InventoryEquipTab");
    last.Dispose();
    EXPECT_TRUE(equipment.list->emptyNotice->isActive());
    Ref<Item> sword, helmet, bought;
    inAnotherWindow([&] {
        sword = Item::Create("Sword_Rare");
        helmet = Item::Create("Helmet_Rare");
    });
    EXPECT_EQ(shows(equipment, sword->SID()) + shows(equipment, helmet->SID()), 2);
    EXPECT_FALSE(equipment.list->emptyNotice->isActive());
    equipment.list->SetFilter(ItemCategory::Helmet);
    inAnotherWindow([] {});
    EXPECT_EQ(shows(equipment, sword->SID()), 0) << "the filter stays if there is nothing new";
    // No rune exists, so this filter empties the list. The sword bought next doesn't match it
    // either and can only appear because a new item ends the filter.
    equipment.list->SetFilter(ItemCategory::Rune);
    EXPECT_TRUE(equipment.list->emptyNotice->isActive());
    inAnotherWindow([&] { bought = Item::Create("Sword_Epic"); });
    EXPECT_EQ(shows(equipment, bought->SID()), 1);

    AssetExtension::ToAssetEntity("Material_Iron")->Set(0);
    const auto& assets = Open<UIInventoryAssetTab>("Inventory", "InventoryAssetTab");
    inAnotherWindow([] { AssetExtension::ToAssetEntity("Material_Iron")->Set(20); });
    EXPECT_EQ(shows(assets, "Material_Iron"), 1);

    auto& forge = Open<UIForgeRediceTab>("Forge", "ForgeRediceTab");
    Tap<UIForgeRediceTab_List_UIItemIcon>(forge.object(), sword->SID());
    // Copies the SID now, because the helmet can't be asked for it after it has been disposed of.
    const std::string sold = helmet->SID();
    inAnotherWindow([&] {
        bought->Lock();
        helmet->Dispose();
    });
    // The forge offers neither locked items nor ones that are gone.
    EXPECT_EQ(shows(forge, bought->SID()) + shows(forge, sold), 0);
    EXPECT_EQ(forge.selectedItem, sword) << "the chosen item stays chosen";
    // Makes the list long enough to scroll. The empty visit to the other window brings the new
    // swords into it.
    for (int i = 0; i < 30; ++i) Item::Create("Sword_Normal");
    inAnotherWindow([] {});
    auto& view = *forge.iconGrid->object().GetAbove<ScrollView>();
    view.Scroll({0, 300});
    inAnotherWindow([] { Item::Create("Sword_Normal"); });
    EXPECT_NE(view.Offset().y, 0) << "the player keeps their place in the list";
    // Locking the chosen item takes it out of the forge, so the choice must end with it.
    inAnotherWindow([&] { sword->Lock(); });
    EXPECT_FALSE(forge.selectedItem);
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Stores, SalvagedItemsDisappearFromOpenScreens)
{
    const Ref<Item> sword = Item::Create("Sword_Rare");
    auto& forge = Open<UIForgeRediceTab>("Forge", "ForgeRediceTab");
    Tap<UIForgeRediceTab_List_UIItemIcon>(forge.object(), sword->SID());
    // Opens the details on top of the forge, so that two screens hold the same item when it goes.
    UI::Open<UIItemDetailModule>("Modules")->Initialize(sword->SID());
    FrameLoop::Steps(2);
    // Sends the request without a button of either screen, so both have to learn of it by
    // themselves.
    Events::ItemSalvageRequest.Ask(sword);
    FrameLoop::Steps(2);
    EXPECT_TRUE(forge.hint->isActive()) << "the player can choose another item";
    EXPECT_FALSE(UI::Find(UIItemDetailModule::className));
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Stores, TheForgeTakesItsPriceOnlyIfItMakesAnItem)
{
    auto& tab = Open<UIForgeCraftTab>("Forge", "ForgeCraftTab");
    const auto craft = [&] { Tap(tab.object(), "Forge"); };
    const int crafted = Account::i->itemCraftCount();
    // Without a recipe the button must do nothing, neither make an item nor leave a complaint.
    tab.OnClick_CraftButton(); // no recipe is chosen
    Tap(tab.object(), "Filters/Helmet");
    for (auto* entry : tab.object().GetAllBelow<UIForgeCraftTab_List_UIItemRecipeIcon>())
        EXPECT_EQ(entry->icon()->thing()->itemReference()->category, ItemCategory::Helmet);
    const Ref<ItemRecipe> recipe =
        ItemRecipeTable::i->FindInstance([](const ItemRecipe& each) { return each.MID() == "Sword_Magic"; });
    // The recipe costs 8 iron and 900 gold, as the balances after crafting show. With 7 iron only
    // the material is short.
    AssetExtension::ToAssetEntity("Material_Iron")->Set(7);
    AssetExtension::ToAssetEntity(Asset::gold)->Set(1000);
    tab.OnClick_RecipeIcon(*recipe);
    // Looking at a recipe that is still out of reach doesn't use up its mark.
    EXPECT_TRUE(recipe->isNew()) << "the player can't craft this yet";
    craft();
    EXPECT_EQ(Account::i->inventorySize(), 0);

    AssetExtension::ToAssetEntity("Material_Iron")->Set(10);
    FrameLoop::Steps(2);
    // The recipe wasn't chosen again. The button has to react to the changed amount alone.
    EXPECT_EQ(tab.forgeButton->object().Get<Sprite>()->sprite, UI::SPRITE_FORMAT_BUTTON_ON)
        << "now there is enough iron";
    // Choosing it again, now that it can be paid, removes the mark.
    tab.OnClick_RecipeIcon(*recipe);
    EXPECT_FALSE(recipe->isNew());
    Picture("forge_recipe");
    Tap(tab.object(), "Cancel");
    EXPECT_FALSE(tab.selectedRecipe);
    tab.OnClick_RecipeIcon(*recipe);
    craft();
    EXPECT_EQ(Account::i->inventorySize(), 1);
    // 10 iron less 8 leave 2, and 1000 gold less 900 leave 100.
    EXPECT_EQ(Held("Material_Iron"), 2);
    EXPECT_EQ(Held(Asset::gold), 100);
    EXPECT_EQ(Account::i->itemCraftCount(), crafted + 1);
    EXPECT_FALSE(tab.selectedRecipe);
    // Checked before the last case, which leaves a complaint on purpose.
    EXPECT_EQ(Complaints(), "");

    AssetExtension::ToAssetEntity(Asset::gold)->Set(1000);
    AssetExtension::ToAssetEntity("Material_Iron")->Set(10);
    while (Account::i->inventorySize() < Account::i->inventorySizeLimit()) Item::Create("Sword_Normal");
    // Sets the recipe directly and calls the button's method, so that the method itself has to
    // notice the full inventory.
    tab.selectedRecipe = recipe;
    tab.OnClick_CraftButton();
    EXPECT_EQ(Account::i->inventorySize(), Account::i->inventorySizeLimit());
    EXPECT_EQ(Held(Asset::gold), 1000);
    // Makes room for one item, so that the next case can only fail because of the missing item.
    ItemTable::i->instanceList.back()->Dispose();

    // The recipe's item doesn't exist.
    recipe->reference->output.model = "Nothing";
    tab.selectedRecipe = recipe;
    tab.OnClick_CraftButton();
    // The price may be taken only once the item exists, or the player would lose 900 gold for
    // nothing.
    EXPECT_EQ(Held(Asset::gold), 1000);
    EXPECT_EQ(Account::i->itemCraftCount(), crafted + 1);
    EXPECT_EQ(Complaints(), "Item Not Found: Nothing\n");
}

TEST_F(Stores, CraftableRecipesAreNoLongerNewAfterTheForgeWasOpen)
{
    // Enough for the magic sword but not for the legendary one, so one recipe loses its mark and
    // the other keeps it.
    AssetExtension::ToAssetEntity("Material_Iron")->Set(10);
    AssetExtension::ToAssetEntity(Asset::gold)->Set(1000);
    auto& tab = Open<UIForgeCraftTab>("Forge", "ForgeCraftTab");
    const auto isNew = [](const char* model) {
        return ItemRecipeTable::i->FindInstance([&](const ItemRecipe& each) { return each.MID() == model; })->isNew();
    };
    EXPECT_TRUE(isNew("Sword_Magic"));
    // As with items, the mark goes when the tab is hidden and not while the player is looking at
    // it.
    tab.object().SetActive(false);
    EXPECT_FALSE(isNew("Sword_Magic"));
    EXPECT_TRUE(isNew("Sword_Legendary")) << "the player can't craft this yet";
}

TEST_F(Stores, ReforgingDrawsNewOptionsForItsPrice)
{
    const Ref<Item> sword = Item::Create("Sword_Legendary"), locked = Item::Create("Sword_Rare");
    locked->Lock();
    AssetExtension::ToAssetEntity(Asset::gold)->Set(100'000);
    for (const char* model : {"Material_Iron", "Material_Emberglass", "Material_Nightshard"})
        AssetExtension::ToAssetEntity(model)->Set(100);
    auto& tab = Open<UIForgeRediceTab>("Forge", "ForgeRediceTab");
    const auto shown = [&] { return tab.object().GetAllBelow<UIForgeRediceTab_List_UIItemIcon>().size(); };
    // Two swords exist, but the locked one isn't offered.
    EXPECT_EQ(shown(), 1u);
    Tap(tab.object(), "Filters/Helmet");
    EXPECT_EQ(shown(), 0u);
    Tap(tab.object(), "Filters/Helmet");
    Tap<UIForgeRediceTab_List_UIItemIcon>(tab.object(), sword->SID());
    Picture("forge_reforge");
    Tap(tab.object(), "Cancel");
    EXPECT_FALSE(tab.selectedItem);
    EXPECT_TRUE(tab.hint->isActive());
    Tap<UIForgeRediceTab_List_UIItemIcon>(tab.object(), sword->SID());
    // A copy of the options. A reference would change with the item and make the comparison below
    // useless.
    const auto options = sword->snapshot->subOptionModels;
    Tap(tab.object(), "Forge");
    EXPECT_NE(sword->snapshot->subOptionModels, options);
    // One reforging of this sword costs 6075 gold and 5 of the 100 iron.
    EXPECT_EQ(Held(Asset::gold), 100'000 - 6075);
    EXPECT_EQ(Held("Material_Iron"), 95);
    EXPECT_FALSE(tab.selectedItem);
    EXPECT_TRUE(UICreateItemNotice::isPlaying()) << "it shows the new options";
    Picture("forge_reforged");

    // An item that was equipped after it was chosen can't be reforged.
    Tap<UIForgeRediceTab_List_UIItemIcon>(tab.object(), sword->SID());
    // Equips the sword past the forge, which still has it chosen. The forge must therefore check
    // the item again when its button is tapped.
    Events::FactionEquipItemRequest.Ask(UnitFactionTable::Find(UnitFactionName::Player), 0, 0, sword);
    ASSERT_TRUE(sword->isEquiped());
    // Removes the notice of the first reforging. Otherwise the check below would find it and take
    // it for a second one.
    UI::DisposeUI("UICreateItemNotice");
    FrameLoop::Steps(2);
    Tap(tab.object(), "Forge");
    // Still 95, so the refused attempt cost nothing.
    EXPECT_EQ(Held("Material_Iron"), 95);
    EXPECT_FALSE(UI::Find("UICreateItemNotice")) << "nothing was forged";
    EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("ForgeWindow_ForgeRediceTab_Notice_WORN"));
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Stores, SortingAndFilteringScrollBackToTheTop)
{
    // Gives 30 helmets and 30 swords. The helmets alone should still fill more than the view, so
    // that a list at its top was really scrolled back and not just too short.
    for (int i = 0; i < 60; ++i) Item::Create(i % 2 ? "Sword_Normal" : "Helmet_Magic");
    const auto& tab = Open<UIInventoryEquipTab>("Inventory", "InventoryEquipTab");
    auto& view = *tab.list->itemIconGrid->object().GetAbove<ScrollView>();
    // Scrolls down before every action, so each result depends only on that action.
    const auto scrolledAfter = [&](auto action) {
        view.Scroll({0, 500});
        action();
        FrameLoop::Steps(2);
        return view.Offset().y != 0;
    };
    EXPECT_FALSE(scrolledAfter([&] { tab.list->OnClick_SortItemsButton(); }));
    EXPECT_FALSE(scrolledAfter([&] { tab.list->SetFilter(ItemCategory::Helmet); }));
    // Locking an item changes the list without a wish of the player to see it anew, so the place
    // must stay.
    EXPECT_TRUE(scrolledAfter([&] { ItemTable::i->instanceList.back()->Lock(); }));

    for (Asset* asset : AssetTable::i->instanceList) asset->Set(5);
    const auto& assets = Open<UIInventoryAssetTab>("Inventory", "InventoryAssetTab");
    auto& materials = *assets.assetIconGrid->object().GetAbove<ScrollView>();
    materials.Scroll({0, 100});
    // Reads the place back, because the view may not have moved by the full 100.
    const float place = materials.Offset().y;
    AssetExtension::ToAssetEntity("Material_Iron")->Set(4);
    FrameLoop::Steps(3);
    EXPECT_EQ(materials.Offset().y, place);
}
