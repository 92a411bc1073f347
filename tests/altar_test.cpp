// The fortress and the altar in the running game: what is built there defends the city, and nobody disappears by a
// slip.
#include "account/account.h"
#include "account/asset.h"
#include "account/sort_keys.h"
#include "common/platform_services.h"
#include "engine/input.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "screens/altar/ui_alter_craft_tab.h"
#include "screens/altar/ui_alter_salvage_tab.h"
#include "screens/altar/ui_alter_unit_fragment_shop_tab.h"
#include "screens/inventory/ui_bag_window.h"
#include "screens/units/ui_fortress_window.h"
#include "shop/chest.h"
#include "shop/product.h"
#include "stages/deck.h"
#include "started_game.h"
#include "ui/menu_data.h"
#include "units/unit.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

namespace {
struct FarewellCounter : Object, ITriggerEventListener {
    int farewells = 0;

    FarewellCounter()
    {
        Listen("UnitDestroy", {.confirm = {this, [this] { ++farewells; }}});
        Trigger::i->Register(*this);
    }
};

struct City : testing::Test {
    City()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        FrameLoop::Step(0.02f);
    }

    static Asset& Gold() { return *AssetExtension::ToAssetEntity(Asset::gold); }
    static Unit& Own(const std::string& model)
    {
        return *UnitTable::i->FindInstance([&](const Unit& unit) {
            return unit.model() == model && unit.attribute.faction() == UnitFactionName::Player;
        });
    }
    static std::ptrdiff_t Fighters() { return Account::i->rosterSize(); }
    static std::vector<Unit*> Call(const std::string& model, int star, int count)
    {
        std::vector<Unit*> called;
        for (int i = 0; i < count; ++i) called.push_back(Unit::Create(true, UnitFactionName::Player, model, star, 1));
        return called;
    }
    template <class Screen>
    static Screen& Open(const char* menu)
    {
        dynamic_cast<MenuData*>(Resources::LoadAsset(std::string("Menus/") + menu))->Open();
        FrameLoop::Steps(20);
        return *UI::i->object().GetBelow<Screen>();
    }
    // As a finger does: the first of this name below the object.
    static void Tap(const SceneObject& parent, const std::string& name)
    {
        const SceneObject* target = parent.Descendant(name);
        ASSERT_TRUE(target) << name;
        Input::Tap({target->WorldPosition().x, target->WorldPosition().y});
        FrameLoop::Steps(20);
    }
    static void Agree() { Tap(*UI::Find("UIDefaultConfirm"), "Yes"); }
};
}

TEST_F(City, BuildsItsTurretsAndPlacesThemOnTheWall)
{
    Unit& mortar = Own("Mortar");
    const Deck& wall =
        *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Turret, 0);
    auto& window = Open<UIFortressWindow>("Fortress");
    const auto row = [&]() -> SceneObject& {
        for (auto* detail : window.object().GetAllBelow<UITurretDetail>())
            if (detail->unit == &mortar) return detail->object();
        throw std::logic_error("no mortar");
    };
    const std::string before = window.fortressPowerLabel->text;

    Gold().Set(0);
    Tap(row(), "Purchase");
    EXPECT_EQ(mortar.level(), 0) << "nobody has paid";
    Tap(window.object(), "Places/1");
    Tap(row(), "Title");
    EXPECT_FALSE(wall.slot[1]) << "it isn't built";

    Gold().Set(1'000'000);
    FrameLoop::Steps(2);
    Tap(row(), "Purchase");
    EXPECT_EQ(mortar.level(), 1);
    EXPECT_LT(Gold().currentAmount(), 1'000'000);
    Tap(row(), "Set");
    Tap(window.object(), "Places/1");
    EXPECT_EQ(wall.slot[1], &mortar);
    EXPECT_NE(window.fortressPowerLabel->text, before);
    Tap(*window.turretDeckSlot[1], "Unset");
    EXPECT_FALSE(wall.slot[1]);
    EXPECT_EQ(window.fortressPowerLabel->text, before);
}

TEST_F(City, GivesThreeHeroesForABetterOne)
{
    const auto given = Call("Bram", 1, 3);
    Call("Wren", 1, 1).front()->Lock();
    auto& tab = Open<UIAlterCraftTab>("Altar");
    UnitRecipe& recipe =
        *UnitRecipeTable::i->FindInstance([](const UnitRecipe& each) { return each.model() == "Dagna"; });
    Gold().Set(recipe.reference->assetRequirement.amount);
    const auto before = Fighters();

    tab.OnClick_RecipeIcon(recipe);
    FrameLoop::Steps(2);
    Tap(tab.object(), "Craft");
    EXPECT_FALSE(UI::Find("UIDefaultConfirm")) << "nobody is chosen";
    Tap(tab.object(), "Slots/0");
    Screen::SavePicture("pictures/altar/picker.png");
    auto* picker = UI::i->object().GetBelow<UIUnitSelectPopup>();
    ASSERT_TRUE(picker);
    Tap(picker->object(), "Sort");
    EXPECT_EQ(picker->sortButton->value(), UnitSortMethod::Name);
    EXPECT_EQ(picker->object().GetAllBelow<UIUnitIcon>().size(), 3u) << "who is locked or in the line-up isn't offered";
    EXPECT_FALSE(picker->emptyNotice->isActive());
    for (Unit* unit : given) picker->OnClick_ListThing(*unit);
    Tap(picker->object(), "Confirm");
    Screen::SavePicture("pictures/altar/call.png");
    Tap(tab.object(), "Craft");
    EXPECT_EQ(Fighters(), before) << "it asks first";
    Screen::SavePicture("pictures/altar/question.png");
    Agree();
    EXPECT_EQ(Fighters(), before - 2);
    EXPECT_EQ(Own("Dagna").level(), 1);
    EXPECT_EQ(Gold().currentAmount(), 0);
    EXPECT_EQ(Account::i->unitCraftCount(), 1);

    UI::CloseUI("UICreateUnitNotice");
    tab.OnClick_RecipeIcon(recipe);
    FrameLoop::Steps(2);
    Tap(tab.object(), "Slots/0");
    EXPECT_TRUE(UI::i->object().GetBelow<UIUnitSelectPopup>()->emptyNotice->isActive()) << "nobody is left to give";
}

TEST_F(City, SaysFarewellOnlyToThoseWhoCanBeSpared)
{
    const auto spare = Call("Bram", 1, 5);
    spare[4]->Lock();
    Open<UIAlterCraftTab>("Altar");
    auto& tab = Open<UIAlterSalvageTab>("AltarSalvage");
    EXPECT_EQ(tab.rosterIconGrid->object().Children().size(), 4u);
    PlatformServices::ShowVideo = [](RewardedVideo video) { video.onWatched(); };
    Tap(*tab.slotObjects[4], "Video");
    Agree();
    EXPECT_FALSE(tab.slotObjects[4]->Child("Lock")->isActive()) << "a video has opened it";
    for (int i = 0; i < 4; ++i) tab.OnClick_RosterUnitIcon(*spare[i]);
    tab.OnClick_RosterUnitIcon(*spare[3]); // taken back
    const std::string others = spare[0]->attribute.force() == UnitForceName::Horde ? "Nature" : "Horde";
    Tap(tab.rosterFilter->object(), others);
    tab.OnClick_RosterUnitIcon(*spare[3]); // as if by his place above
    tab.OnClick_RosterUnitIcon(*spare[3]);
    for (const auto& icon : tab.rosterIconGrid->object().Children())
        EXPECT_FALSE(icon->isActive()) << "the filter hides him";
    Tap(tab.rosterFilter->object(), others);
    const std::string promised = tab.refundUI[0].amount->text;
    Gold().Set(0);
    const auto before = Fighters();
    FarewellCounter counter;

    FrameLoop::Steps(5);
    Screen::SavePicture("pictures/altar/farewell.png");
    tab.OnClick_SalvageButton();
    FrameLoop::Steps(20);
    spare[0]->Lock(); // while the question is open
    Agree();
    EXPECT_EQ(Fighters(), before - 2);
    EXPECT_FALSE(spare[0]->isDisposed());
    EXPECT_EQ(Account::i->unitSalvageCount(), 2);
    EXPECT_GT(Gold().currentAmount(), 0);
    EXPECT_FALSE(promised.empty());
    EXPECT_EQ(counter.farewells, 2) << "lists of heroes would go on counting them";

    // The last one stays.
    for (Unit* unit : UnitTable::i->FindInstances(
             [&](const Unit& unit) { return unit.attribute.form() == UnitFormName::Lifeform && &unit != spare[3]; }))
        unit->Dispose();
    tab.OnClick_RosterUnitIcon(*spare[3]);
    EXPECT_FALSE(tab.IsSelected(*spare[3]));
}

TEST_F(City, LeadsWhoeverHasNoRoomToTheFarewell)
{
    const auto doubles = Call("Bram", 1, Account::i->rosterSizeLimit() - static_cast<int>(Fighters()));
    doubles[1]->snapshot->level = 7;
    dynamic_cast<MenuData*>(Resources::LoadAsset("Menus/Altar"))->Unlock();
    Chest* chest = Chest::Get(ChestTable::i->FindFirstReference()->MID, {ChestContentType::Unit, "Dagna", 2});
    auto& bag = Open<UIBagWindow>("Bag");
    EXPECT_FALSE(bag.OnClick_OpenChest(chest->SID()));
    FrameLoop::Steps(20);
    Tap(*UI::Find("UIRoomConfirm"), "Ways/1");
    auto* farewell = UI::i->object().GetBelow<UIAlterSalvageTab>();
    ASSERT_TRUE(farewell);
    EXPECT_TRUE(Input::TapPoint(*farewell->object().Descendant("Sort"))) << "it lies above the bag";
    const auto name = [&](const Unit& unit, bool isTrainedFirst) {
        return AccountExtension::ToSortingName(unit, UnitSortMethod::Default, isTrainedFirst);
    };
    EXPECT_LT(name(*doubles[1], true), name(*doubles[0], true));
    EXPECT_LT(name(*doubles[0], false), name(*doubles[1], false)) << "nobody leaves by a slip what he has trained";
}

TEST_F(City, CallsHeroesForTheirFragments)
{
    Open<UIAlterCraftTab>("Altar");
    Tap(*UI::Find("UIAlterWindow"), "ShopTab");
    EXPECT_FALSE(UI::Find("UIAlterCraftTab")) << "one tab at a time";
    auto& tab = *UI::i->object().GetBelow<UIAlterUnitFragmentShopTab>();
    Product& oru = *ProductTable::i->FindInstance([](const Product& product) { return product.MID() == "Hero_Oru"; });
    Asset& fragments = *AssetExtension::ToAssetEntity(oru.GetCurrentPrice(1)->model);
    const auto before = Fighters();
    fragments.Set(oru.GetCurrentPrice(1)->amount - 1);
    tab.OnClick_ProductIcon(oru);
    FrameLoop::Steps(5);
    Screen::SavePicture("pictures/altar/fragments.png");
    Tap(tab.object(), "Purchase");
    EXPECT_EQ(Fighters(), before);
    EXPECT_EQ(tab.selectedProduct, &oru) << "the choice stays";
    fragments.Add(1);
    FrameLoop::Steps(2);
    EXPECT_EQ(tab.purchaseButton->object().Get<Sprite>()->sprite, UI::SPRITE_FORMAT_BUTTON_ON);
    Tap(tab.object(), "Purchase");
    EXPECT_EQ(Fighters(), before + 1);
    EXPECT_EQ(fragments.currentAmount(), 0);
    EXPECT_FALSE(tab.selectedProduct);
    dynamic_cast<MenuData*>(Resources::LoadAsset("Menus/Altar"))->Close();
    FrameLoop::Steps(20);
    EXPECT_FALSE(UI::Find("UIAlterUnitFragmentShopTab")) << "it closes with its window";
}
