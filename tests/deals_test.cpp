// Tests everything that the player can pay for, without money, without room, or without both. Each purchase must check
// and ask the same things in the same order.
#include "account/asset.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/screen.h"
#include "events/events.h"
#include "items/item.h"
#include "items/recipes.h"
#include "screens/altar/ui_alter_craft_tab.h"
#include "screens/altar/ui_alter_unit_fragment_shop_tab.h"
#include "screens/inventory/ui_forge_window.h"
#include "screens/parts/ui_asset_detail_popup.h"
#include "screens/parts/ui_room_confirm.h"
#include "screens/parts/ui_storage_leveling_confirm.h"
#include "screens/shop/shop_rows.h"
#include "screens/shop/ui_black_market_tab.h"
#include "screens/shop/ui_product_purchase_confirm.h"
#include "screens/units/ui_fortress_window.h"
#include "screens/units/ui_unit_detail_module.h"
#include "screens/units/ui_unit_upgrading_confirm.h"
#include "screens/units/ui_unit_window.h"
#include "started_game.h"
#include "ui/menu.h"
#include "ui/ui_notice.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

namespace {
// Starts a headless game for each test and drives the real screens: helpers open a menu, find a
// product and set up the purse and the storages, then a test clicks and looks at which popup has
// appeared. The table of purchases reduces each way to pay to one function, so that a single loop
// can hold them to the same order: first the price, then the room, then the question. The screens,
// assets and storages are shared state of the process, so a loop over several cases has to set the
// purse and storages anew and close the screens after each case.
struct Deals : testing::Test {
    Deals()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        // Without this, a menu that is still locked at the start of the game could keep a test
        // from its screen. A test that needs a locked menu locks it again afterwards.
        for (const Ref<MenuData>& menu : MenuTable::i->menuDataList) menu->Unlock();
    }

    // Opens the menus in the given order, so a window must come before its tab, and runs three
    // frames before it looks for the component. The result is dereferenced unchecked: the menus
    // must really lead to a screen that contains one. Inside this function, Screen is the template
    // parameter and not the class of the engine.
    template <class Screen>
    static Screen& Open(std::initializer_list<const char*> menus)
    {
        for (const char* menu : menus) MenuTable::FindMenu(menu)->Open(false);
        FrameLoop::Steps(3);
        return *UI::i->object().GetBelow<Screen>();
    }
    template <class Row>
    static Row& OpenProduct(const char* tab, const std::string& model)
    {
        Open<UIShopCategoryTab>({"Shop", tab});
        // Rows can exist without a product, hence the check for null. If no row matches, the
        // exception ends the test with the name of the model, instead of letting it go on with a
        // wrong row.
        for (auto* row : UI::i->object().GetAllBelow<Row>())
            if (row->product && row->product->MID() == model) return *row;
        throw std::runtime_error("the shop doesn't sell " + model);
    }
    static Unit& Hero()
    {
        return *UnitTable::i->FindInstance([](const Unit& unit) {
            return unit.model() == "Aldra" && unit.attribute.faction() == UnitFactionName::Player;
        });
    }
    static void FillPurse(bool isFull)
    {
        for (Asset* asset : AssetTable::i->instanceList) asset->Set(isFull ? 1'000'000'000 : 0);
    }
    // Fills the roster and the inventory up to their limits, or takes away again what earlier
    // calls have added. The static lists remember those additions between calls, so heroes and
    // items from the start of the game or from a purchase stay. Filling twice adds nothing,
    // because the loops stop at the limit.
    static void FillStorages(bool areFull)
    {
        static std::vector<Ref<Unit>> heroes;
        static std::vector<Ref<Item>> items;
        while (areFull && Storage::roster.size() < Storage::roster.limit())
            heroes.emplace_back(Unit::Create(true, UnitFactionName::Player, "Dagna", 2, 1));
        while (areFull && Storage::inventory.size() < Storage::inventory.limit())
            items.emplace_back(Item::Create("Sword_Normal"));
        if (areFull) return;
        // The exchange empties the list first, so a later call can't dispose of the same heroes a
        // second time.
        for (const Ref<Unit>& hero : std::exchange(heroes, {})) hero->Dispose();
        for (const Ref<Item>& item : std::exchange(items, {})) item->Dispose();
    }
    static void CloseAll()
    {
        // Walks over a copy, so that the loop stays valid even if destroying a screen changes
        // goList. Objects with a UIContext are spared, and the frames afterwards give the rest
        // time to disappear before the next case.
        for (const Ref<SceneObject>& screen : std::vector(UI::i->goList))
            if (screen && !screen->Get<UIContext>()) Destroy(*screen);
        FrameLoop::Steps(10);
    }
};

// One way to spend something. The name ends up in the failure messages and in the file name of the
// picture. Pay is a plain function pointer, so its lambdas can't capture anything and reach the
// screens through the static helpers of Deals.
struct Purchase {
    const char* name;
    bool needsRoom;
    void (*Pay)();
};

const Purchase purchases[] = {
    {"chests", true,
     [] { Deals::OpenProduct<UIShopChestProduct>("ShopItemTab", "Items_Magic").OnClick_PurchaseButton_10(); }},
    {"heroes", true,
     [] { Deals::OpenProduct<UIShopChestProduct>("ShopUnitTab", "Heroes_Magic").OnClick_PurchaseButton_10(); }},
    {"gold", false, [] { Deals::OpenProduct<UIShopCurrencyProduct>("ShopGoldTab", "Gold").OnClick_PurchaseButton(); }},
    {"market", true,
     [] {
         // Puts a known offer, Dagna for 300 gold, into the first place, so that the test doesn't
         // depend on what the market happens to sell.
         auto& offer = *Deals::Open<UIShopBlackMarketTab>({"Shop", "ShopBlackMarketTab"}).UIList[0];
         offer.Initialize(std::make_shared<BlackMarketProduct>(
             BlackMarketProduct{BlackMarketProduct::Type::Unit, "Dagna", 2, Asset::gold, 300}));
         offer.OnPurchase();
     }},
    {"room", false,
     [] {
         // FillStorages leaves the bag alone and this purchase needs no room, so only the purse
         // decides which popup is expected.
         Storage::bag.RequestLevelUp();
         UI::i->object().GetBelow<UIStorageLevelingConfirm>()->OnClick_AbortButton();
     }},
    {"level", false,
     [] {
         Deals::Open<UIUnitWindow>({"Unit"}).Initialize(Deals::Hero().SID(), nullptr);
         FrameLoop::Steps(3);
         UI::i->object().GetBelow<UIUnitDetailModule>()->OnClick_LevelUp();
     }},
    {"turret", false,
     [] { Deals::Open<UIFortressWindow>({"Fortress"}).object().GetBelow<UITurretDetail>()->OnClick_LevelUpButton(); }},
    {"promotion", false,
     [] {
         auto* confirm = UI::Open<UIUnitUpgradingConfirm>("Confirms");
         confirm->Initialize(Deals::Hero().SID());
         confirm->OnClick_Upgrade();
     }},
    {"forge", true,
     [] {
         auto& tab = Deals::Open<UIForgeCraftTab>({"Forge", "ForgeCraftTab"});
         // The recipe is set directly instead of by a click on its icon, so Refresh has to follow
         // before the button is pressed.
         tab.selectedRecipe =
             ItemRecipeTable::i->FindInstance([](const ItemRecipe& each) { return each.MID() == "Sword_Magic"; });
         tab.Refresh();
         tab.OnClick_CraftButton();
     }},
    {"altar", false,
     [] {
         auto& tab = Deals::Open<UIAlterCraftTab>({"Altar", "AltarCraft"});
         tab.OnClick_RecipeIcon(*UnitRecipeTable::i->instanceList.front());
         tab.OnClick_CraftButton();
     }},
    {"fragments", true,
     [] {
         auto& tab = Deals::Open<UIAlterUnitFragmentShopTab>({"Altar", "AltarShop"});
         tab.OnClick_ProductIcon(*tab.object().GetBelow<UIHeroProductIcon>()->product);
         tab.OnClick_PurchaseButton();
     }},
};
}

TEST_F(Deals, CheckThePriceThenTheRoomAndThenAsk)
{
    // Runs each purchase four times. The cases with an empty purse come first, since they must not
    // change anything; a completed purchase can only happen later. A failure names its case, for
    // example "chests_poor_full" for no money and no room.
    for (const Purchase& purchase : purchases)
        for (const bool isPurseFull : {false, true})
            for (const bool areStoragesFull : {true, false}) {
                const std::string name =
                    FormatText("{0}{1}{2}", purchase.name, isPurseFull ? "" : "_poor", areStoragesFull ? "_full" : "");
                SCOPED_TRACE(name);
                FillPurse(isPurseFull);
                FillStorages(areStoragesFull);
                // Counted after filling, so that a difference can only come from the purchase
                // itself.
                const int heroes = Storage::roster.size(), items = Storage::inventory.size();
                purchase.Pay();
                FrameLoop::Steps(20);
                EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/deals/{0}.png", name)));
                // Full storages matter only to purchases that need room. Gold can be bought with a
                // full roster, so there hasRoom is true and no UIRoomConfirm may appear.
                const bool hasRoom = !purchase.needsRoom || !areStoragesFull;
                // Without money, this popup must appear even if there is no room either, because
                // the price is checked first. With money it must be absent.
                EXPECT_EQ(UI::Find(UIAssetDetailPopup::className) != nullptr, !isPurseFull);
                EXPECT_EQ(UI::Find(UIRoomConfirm::className) != nullptr, isPurseFull && !hasRoom);
                if (!isPurseFull || !hasRoom) {
                    EXPECT_EQ(Storage::roster.size(), heroes);
                    EXPECT_EQ(Storage::inventory.size(), items);
                    EXPECT_FALSE(UI::Find(UIProductPurchaseConfirm::className));
                }
                // A popup left open would be found by the checks of the next case.
                CloseAll();
            }
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Deals, KeepShowingTheSelectedAssetWhileItIsMissing)
{
    FillPurse(false);
    auto* popup = UI::Open<UIAssetDetailPopup>("Popups");
    const AssetRequirement torches(Asset::stageTicket, 100), iron("Material_Iron", 100), gold(Asset::gold, 100);
    popup->Initialize({torches, iron, gold});
    const auto countSupplyMethods = [&] {
        return std::ranges::count_if(popup->supplyMethod,
                                     [](const auto& method) { return method->object().isActive(); });
    };
    const auto titleOf = [](const AssetRequirement& each) {
        return AssetExtension::ToAssetEntity(each.model)->GetTitle();
    };
    // The first requirement, the torches, is selected at the start. The number of active supply
    // methods tells which asset is shown: one for the torches, three for the iron.
    EXPECT_EQ(countSupplyMethods(), 1);
    popup->missingSlots[1]->GetBelow<UIAssetIcon>()->object().SendClick();
    FrameLoop::Steps(2);
    EXPECT_EQ(countSupplyMethods(), 3);
    // One torch of 100 changes the assets but still leaves 99 missing. The popup has to update
    // without jumping from the selected iron back to the first entry.
    AssetExtension::ToAssetEntity(Asset::stageTicket)->Add(1);
    FrameLoop::Steps(2);
    EXPECT_EQ(popup->assetNameLabel->text, titleOf(iron));
    // Now the iron is complete and drops out, so the selection has to move to the first asset that
    // is still missing.
    AssetExtension::ToAssetEntity(iron.model)->Add(100);
    FrameLoop::Steps(2);
    EXPECT_EQ(popup->assetNameLabel->text, titleOf(torches)) << "the iron isn't missing any more";
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Deals, NameAShopThatHasNotOpenedYet)
{
    MenuTable::FindMenu("Shop")->SetUnlock(false);
    auto* popup = UI::Open<UIAssetDetailPopup>("Popups");
    popup->Initialize({{Asset::gold, 1'000'000'000}});
    // Finds the way to the shop by its translated title. If none has it, nothing is clicked and
    // the check of the notice below fails.
    for (const auto& way : popup->supplyMethod)
        if (way->title->text == Translation::Get("Menu_Shop")) way->OnClick_SupplyMethod();
    FrameLoop::Steps(20);
    EXPECT_TRUE(Screen::SavePicture("pictures/deals/locked_shop.png"));
    EXPECT_TRUE(UI::Find(UIAssetDetailPopup::className))
        << "the popup must stay open, because it lists other ways to get gold";
    EXPECT_EQ(UIDefaultNotice::i()->message->text,
              Translation::Get("Menu_LockedUntil", Translation::Get("Menu_Shop"), 2));
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Deals, LeadToTheShopForMoneyAndToMoreRoom)
{
    FillPurse(false);
    OpenProduct<UIShopCurrencyProduct>("ShopGoldTab", "Gold").OnClick_PurchaseButton();
    auto* popup = UI::Find(UIAssetDetailPopup::className)->Get<UIAssetDetailPopup>();
    popup->supplyMethod.front()->OnClick_SupplyMethod();
    FrameLoop::Steps(3);
    EXPECT_TRUE(UI::Find("UIShopGemTab")) << "the open shop must change to this tab";
    EXPECT_FALSE(UI::Find("UIShopGoldTab"));
    EXPECT_FALSE(UI::Find(UIAssetDetailPopup::className));

    FillPurse(true);
    // Leaves exactly three free places, while the button below buys ten heroes. That is where the
    // 3 and the 10 in the expected text come from.
    while (Storage::roster.size() < Storage::roster.limit() - 3)
        Unit::Create(true, UnitFactionName::Player, "Dagna", 2, 1);
    OpenProduct<UIShopChestProduct>("ShopUnitTab", "Heroes_Magic").OnClick_PurchaseButton_10();
    auto* confirm = UI::Find(UIRoomConfirm::className)->Get<UIRoomConfirm>();
    EXPECT_EQ(confirm->description->text, Translation::Get("Storage_Places_FORMAT", 3, 10));
    EXPECT_TRUE(confirm->growButton->isActive());
    confirm->OnClick_Grow();
    ASSERT_TRUE(UI::Find(UIStorageLevelingConfirm::className));
    EXPECT_EQ(Complaints(), "");
}
