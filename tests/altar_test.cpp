// Tests the windows of the fortress and the altar in the running game: turrets are built and placed, heroes are created
// from others or from fragments, and no hero is salvaged by mistake.
#include "account/account.h"
#include "account/asset.h"
#include "account/sort_keys.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "events/events.h"
#include "screens/altar/ui_alter_craft_tab.h"
#include "screens/altar/ui_alter_salvage_tab.h"
#include "screens/altar/ui_alter_unit_fragment_shop_tab.h"
#include "screens/inventory/ui_bag_window.h"
#include "screens/parts/ui_asset_icon.h"
#include "screens/parts/ui_created_notices.h"
#include "screens/units/ui_fortress_window.h"
#include "shop/chest.h"
#include "shop/product.h"
#include "stages/deck.h"
#include "started_game.h"
#include "ui/menu.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

namespace {
struct DestroyedUnits : Object, ITriggerEventListener {
    int count = 0;

    DestroyedUnits()
    {
        // The handler raises this object's own counter, so it counts just the events that come
        // after the object was created.
        Listen("UnitDestroy", {.confirm = {this, [this] { ++count; }}});
        Trigger::Register(*this);
    }
};

// gtest builds a new fixture for each test, so the constructor starts the game again before each
// test body. The tests compare roster sizes with a size read beforehand, so it doesn't matter
// which heroes the started game brings along.
struct AltarAndFortress : testing::Test {
    AltarAndFortress()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        FrameLoop::Step(0.02f);
    }

    static Asset& Gold() { return *AssetExtension::ToAssetEntity(Asset::gold); }
    // The faction check passes over units of the same model that fight for another side. The
    // result is dereferenced at once, so the player must already have a unit of this model.
    static Unit& Own(const std::string& model)
    {
        return *UnitTable::i->FindInstance([&](const Unit& unit) {
            return unit.model() == model && unit.attribute.faction() == UnitFactionName::Player;
        });
    }
    static std::ptrdiff_t RosterSize() { return Account::i->rosterSize(); }
    // The heroes come back in the order of their creation, so a test can lock or train one of them
    // by its index. A count of zero or less gives an empty list.
    static std::vector<Unit*> CreateHeroes(const std::string& model, int star, int count)
    {
        std::vector<Unit*> created;
        for (int i = 0; i < count; ++i) created.push_back(Unit::Create(true, UnitFactionName::Player, model, star, 1));
        return created;
    }
    // Inside this function, Screen is the type of the window or tab to find and hides the engine's
    // class of that name. The menu must really bring up such a component within the 20 frames,
    // because the result of the search is dereferenced without a check.
    template <class Screen>
    static Screen& Open(const char* menu)
    {
        MenuTable::FindMenu(menu)->Open(false);
        FrameLoop::Steps(20);
        return *UI::i->object().GetBelow<Screen>();
    }
    // The dialog must already be on the screen, so tests that open it with a delay let some frames
    // pass first.
    static void Confirm() { Tap(*UI::Find("UIDefaultConfirm"), "Yes"); }
};
}

TEST_F(AltarAndFortress, BuildTurretsAndPlaceThemOnTheWall)
{
    Unit& mortar = Own("Mortar");
    // This refers to the deck itself and not to a copy, so the checks of its slots below see each
    // change at once.
    const Deck& wall =
        *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Turret, 0);
    auto& window = Open<UIFortressWindow>("Fortress");
    // The row is looked up again for each tap by the unit that it shows, so no reference to a row
    // is kept while the window changes. If there is no such row, the exception ends the test
    // before it taps anything else.
    const auto row = [&]() -> SceneObject& {
        for (auto* detail : window.object().GetAllBelow<UITurretDetail>())
            if (detail->unit == &mortar) return detail->object();
        throw std::logic_error("no mortar");
    };
    // The text is copied while the mortar is neither built nor placed. Later checks compare the
    // label with this copy.
    const std::string before = window.fortressPowerLabel->text;

    Gold().Set(0);
    Tap(row(), "Purchase");
    EXPECT_EQ(mortar.level(), 0) << "a turret must not be built without gold";
    UI::CloseUI("UIAssetDetailPopup"); // it shows where to get gold, and covers the window
    FrameLoop::Steps(20);
    // The place is chosen first, so the tap on the mortar's title is an attempt to put it there.
    Tap(window.object(), "Places/1");
    Tap(row(), "Title");
    EXPECT_FALSE(wall.slot[1]) << "a turret must be built before it is placed";
    EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("Fortress_NotBuilt"));

    Gold().Set(1'000'000);
    FrameLoop::Steps(2);
    Tap(row(), "Purchase");
    EXPECT_EQ(mortar.level(), 1);
    // The check asks only that some gold is gone, so it still holds if the price in the table
    // changes.
    EXPECT_LT(Gold().currentAmount(), 1'000'000);
    Tap(row(), "Set");
    Tap(window.object(), "Places/1");
    EXPECT_EQ(wall.slot[1], &mortar);
    EXPECT_NE(window.fortressPowerLabel->text, before);
    // The label must return to the text from before the mortar was built. A turret that is built
    // but not on the wall therefore adds nothing to the power.
    Tap(*window.turretDeckSlot[1], "Unset");
    EXPECT_FALSE(wall.slot[1]);
    EXPECT_EQ(window.fortressPowerLabel->text, before);
    Tap(window.object(), "Places/1");
    Tap(row(), "Set");
    EXPECT_EQ(wall.slot[1], &mortar) << "the player may also choose the place first";
}

TEST_F(AltarAndFortress, ShowTheAltarsBadgeWhileTheGoldAndTheHeroesSuffice)
{
    // Each call runs two frames before it reads the mark, so that the answer reflects the change
    // made just before the call.
    const auto hasBadge = [] {
        FrameLoop::Steps(2);
        return UINewMark::GetState(NewMarkKey::UnitRecipeUpdated);
    };
    // Three heroes are just enough for a recipe. As soon as one of them is in a line-up or locked,
    // two are left and the badge must go.
    Unit& hero = *CreateHeroes("Bram", 1, 3).front();
    Gold().Set(1'000'000);
    EXPECT_TRUE(hasBadge());
    Gold().Set(0);
    EXPECT_FALSE(hasBadge()) << "the player has spent the gold on something else";
    Gold().Set(1'000'000);
    EXPECT_TRUE(hasBadge());
    Deck& deck = *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 1);
    DeckExtension::RequestInclude(&deck, 0, hero);
    EXPECT_FALSE(hasBadge()) << "the altar takes no hero from a line-up";
    // The hero is taken out by its slot, not by its name. Three heroes are free again, so the next
    // check can test the lock alone.
    DeckExtension::RequestExclude(deck, 0);
    EXPECT_TRUE(hasBadge());
    // The lock is requested by the event here, while other tests call Lock() directly.
    Events::UnitLockRequest.Ask(&hero);
    EXPECT_FALSE(hasBadge()) << "the altar takes no locked hero";
}

TEST_F(AltarAndFortress, KeepRecipesNewUntilTheListHasShownThem)
{
    // The mark is read from the recipe in the table and not from an icon, so this also works while
    // the window is closed.
    const auto isNew = [](const std::string& model) {
        return UnitRecipeTable::i->FindInstance([&](const UnitRecipe& each) { return each.MID() == model; })
            ->hasNewMark();
    };
    CreateHeroes("Bram", 1, 3);
    Gold().Set(1'000'000);
    // On this first visit the filter shows Dagna but neither Skarr nor Nib. Closing the window
    // removes the mark of what was shown and leaves the other two new.
    Open<UIAlterCraftTab>("Altar");
    UI::CloseUI("UIAlterWindow");
    FrameLoop::Steps(20);
    EXPECT_FALSE(isNew("Dagna"));
    EXPECT_TRUE(isNew("Skarr") && isNew("Nib")) << "the filter has hidden them";

    auto& tab = Open<UIAlterCraftTab>("Altar");
    EXPECT_EQ(tab.recipeFilter->chosen, "Horde") << "the tab's red dot must lead to Skarr";
    // These taps move the filter on, so that both Skarr and Nib have been in the list by the time
    // the window closes.
    for (const char* force : {"Nature", "Alliance"}) Tap(tab.recipeFilter->object(), force);
    EXPECT_TRUE(isNew("Skarr")) << "the mark must stay while the list is open";
    UI::CloseUI("UIAlterWindow");
    FrameLoop::Steps(20);
    EXPECT_FALSE(isNew("Skarr") || isNew("Nib"));
}

TEST_F(AltarAndFortress, ExchangeThreeHeroesForABetterOne)
{
    const auto given = CreateHeroes("Bram", 1, 3);
    // This hero is locked before the altar opens. If the picker offered it, the count of three
    // icons below would be four.
    CreateHeroes("Wren", 1, 1).front()->Lock();
    auto& tab = Open<UIAlterCraftTab>("Altar");
    UnitRecipe& recipe =
        *UnitRecipeTable::i->FindInstance([](const UnitRecipe& each) { return each.MID() == "Dagna"; });
    // An icon can exist and still be hidden by the filter, so its active state decides. A recipe
    // without an icon counts as not shown.
    const auto isShown = [&](const std::string& model) {
        for (const auto* icon : tab.recipeIconGrid->object().GetAllBelow<UIUnitRecipeIcon>())
            if (icon->SID == model) return icon->object().isActive();
        return false;
    };
    EXPECT_TRUE(isShown("Dagna")) << "must show heroes of the chosen force";
    EXPECT_FALSE(isShown("Skarr"));
    const auto before = RosterSize();

    Gold().Set(1'000'000);
    tab.OnClick_RecipeIcon(recipe);
    EXPECT_TRUE(tab.assetFrames[0].counter->text.starts_with("*/"));
    // The player gets exactly the price, so the exchange must be possible and must leave no gold
    // at all.
    Gold().Set(recipe.reference->assetRequirement.amount);
    FrameLoop::Steps(2);
    Tap(tab.object(), "Craft");
    EXPECT_FALSE(UI::Find("UIDefaultConfirm")) << "there is nothing to confirm without selected heroes";
    Screen::SavePicture("pictures/altar/picker.png");
    auto* picker = UI::i->object().GetBelow<UIUnitSelectPopup>();
    ASSERT_TRUE(picker) << "it asks for heroes first";
    Tap(picker->object(), "Sort");
    EXPECT_EQ(picker->sortButton->value(), UnitSortMethod::Name);
    EXPECT_EQ(picker->object().GetAllBelow<UIUnitIcon>().size(), 3u)
        << "locked heroes and those in the deck must not be offered";
    EXPECT_FALSE(picker->emptyNotice->isActive());
    // One hero is picked and the picker is cancelled. The recipe must still count none, because
    // only Confirm hands the choice over.
    picker->OnClick_ListThing(*given[0]);
    Tap(picker->object(), "Cancel");
    EXPECT_EQ(recipe.requirementList()[0].currentCount(), 0);
    // A tap on a slot is the second way to the picker. The earlier popup has been closed, so the
    // pointer has to be fetched again.
    Tap(tab.object(), "Slots/0");
    picker = UI::i->object().GetBelow<UIUnitSelectPopup>();
    for (Unit* unit : given) picker->OnClick_ListThing(*unit);
    EXPECT_EQ(picker->countLabel->text, "3/3");
    for (const auto* icon : picker->object().GetAllBelow<UIUnitIcon>())
        EXPECT_TRUE(icon->checkForeground->object().isActive());
    Tap(picker->object(), "Confirm");
    Screen::SavePicture("pictures/altar/call.png");
    // The same button that asked for heroes before now leads to the question, because all three
    // are chosen.
    Tap(tab.object(), "Craft");
    EXPECT_EQ(RosterSize(), before) << "it must ask first";
    Screen::SavePicture("pictures/altar/question.png");
    Confirm();
    // Three heroes are given and one is received, so the roster shrinks by two.
    EXPECT_EQ(RosterSize(), before - 2);
    EXPECT_EQ(Own("Dagna").level(), 1);
    EXPECT_EQ(Gold().currentAmount(), 0);
    EXPECT_EQ(Account::i->unitCraftCount(), 1);

    UI::CloseUI("UICreateUnitNotice");
    tab.OnClick_RecipeIcon(recipe);
    FrameLoop::Steps(2);
    // All three given heroes are used up and the remaining one is locked, so the picker opens with
    // its notice and without a choice.
    Tap(tab.object(), "Slots/0");
    EXPECT_TRUE(UI::i->object().GetBelow<UIUnitSelectPopup>()->emptyNotice->isActive())
        << "it must say that no hero is left to give";
}

TEST_F(AltarAndFortress, SalvageOnlyHeroesThatAreNeitherLockedNorTheLast)
{
    // Of these five heroes the last is locked at once, which leaves the four icons expected below.
    const auto spare = CreateHeroes("Bram", 1, 5);
    spare[4]->Lock();
    Open<UIAlterCraftTab>("Altar");
    auto& tab = Open<UIAlterSalvageTab>("AltarSalvage");
    EXPECT_EQ(tab.rosterIconGrid->object().Children().size(), 4u);
    const std::string order = tab.rosterSortButtonLabel->text;
    Tap(tab.object(), "Sort");
    EXPECT_NE(tab.rosterSortButtonLabel->text, order);
    // This replaces the video by a function that reports at once that it was watched, so the test
    // needs neither a player nor a wait.
    PlatformServices::ShowVideo = [](RewardedVideo video) { video.onWatched(); };
    // The fifth slot starts out locked. The video button asks first, and only the answer Yes
    // starts the video.
    Tap(*tab.slotObjects[4], "Video");
    Confirm();
    EXPECT_FALSE(tab.slotObjects[4]->Child("Lock")->isActive()) << "the video must unlock the slot";
    // The heroes fill the slots in the order of the clicks, so slot 3 holds spare[3] when it is
    // tapped below.
    for (int i = 0; i < 4; ++i) tab.OnClick_RosterUnitIcon(*spare[i]);
    Tap(tab.object(), "Slots/3"); // deselects the hero
    EXPECT_FALSE(tab.IsSelected(*spare[3]));
    // This picks a force that the spare heroes don't have: Nature if they belong to Horde,
    // otherwise Horde. The filter then hides all four icons.
    const std::string others = spare[0]->attribute.force() == UnitForceName::Horde ? "Nature" : "Horde";
    Tap(tab.rosterFilter->object(), others);
    tab.OnClick_RosterUnitIcon(*spare[3]); // selects a hero that the filter hides, and deselects it again
    tab.OnClick_RosterUnitIcon(*spare[3]);
    for (const auto& icon : tab.rosterIconGrid->object().Children())
        EXPECT_FALSE(icon->isActive()) << "a hidden icon must not reappear";
    Tap(tab.rosterFilter->object(), others);
    const std::string promised = tab.refundUI[0].amount->text;
    // Without any gold beforehand, all gold found after the salvage must come from the refund.
    Gold().Set(0);
    const auto before = RosterSize();
    // The counter is created just before the salvage, so it misses whatever was destroyed earlier
    // in the test.
    DestroyedUnits destroyed;

    FrameLoop::Steps(5);
    Screen::SavePicture("pictures/altar/salvage.png");
    tab.OnClick_SalvageButton();
    FrameLoop::Steps(20);
    spare[0]->Lock(); // while the confirmation dialog is open
    Confirm();
    // Three heroes were selected when the dialog opened. The lock takes spare[0] out, so two are
    // salvaged. The selection must thus be checked again after the answer and not only when the
    // button is pressed.
    EXPECT_EQ(RosterSize(), before - 2);
    EXPECT_FALSE(spare[0]->isDisposed());
    EXPECT_EQ(Account::i->unitSalvageCount(), 2);
    EXPECT_TRUE(UI::Find("UIAddAssetNotice"));
    EXPECT_GT(Gold().currentAmount(), 0);
    EXPECT_FALSE(promised.empty());
    EXPECT_EQ(destroyed.count, 2) << "without this event, lists of heroes would still count them";

    // The last hero can't be selected.
    for (Unit* unit : UnitTable::i->FindInstances(
             [&](const Unit& unit) { return unit.attribute.form() == UnitFormName::Lifeform && &unit != spare[3]; }))
        unit->Dispose();
    // The loop has removed all other lifeforms, even the locked ones, so spare[3] is the last hero
    // and the click must do nothing.
    tab.OnClick_RosterUnitIcon(*spare[3]);
    EXPECT_FALSE(tab.IsSelected(*spare[3]));
}

TEST_F(AltarAndFortress, KeepTheirPlaceInTheListAfterAFarewell)
{
    // Sixty heroes make the list long enough to scroll, and it stays long after one of them has
    // gone.
    const auto spare = CreateHeroes("Bram", 1, 60);
    auto& tab = Open<UIAlterSalvageTab>("AltarSalvage");
    auto& view = *tab.rosterIconGrid->object().GetAbove<ScrollView>();
    view.Scroll({0, 500});
    // The offset is read back instead of taken as 500, so the check holds wherever the view has
    // come to rest.
    const float place = view.Offset().y;
    tab.OnClick_RosterUnitIcon(*spare[0]);
    tab.OnClick_SalvageButton();
    FrameLoop::Steps(20);
    Confirm();
    EXPECT_EQ(Account::i->unitSalvageCount(), 1);
    EXPECT_EQ(view.Offset().y, place);
}

TEST_F(AltarAndFortress, OfferToSalvageHeroesWhenTheRosterIsFull)
{
    // This fills the roster exactly to its limit. With a limit of 50 and 8 heroes, for example, it
    // would create 42.
    const auto doubles = CreateHeroes("Bram", 1, Account::i->rosterSizeLimit() - static_cast<int>(RosterSize()));
    // The two compared heroes have the same model and stars, so only this level can decide their
    // order below.
    doubles[1]->snapshot->level = 7;
    MenuTable::FindMenu("Altar")->Unlock();
    // The content is fixed to a hero, so the chest needs room in the roster. Which kind of chest
    // it is doesn't matter, so the first one in the table will do.
    Chest* chest = Chest::Get(ChestTable::i->FindFirstReference()->MID, {ChestContentType::Unit, "Dagna", 2});
    auto& bag = Open<UIBagWindow>("Bag");
    EXPECT_FALSE(bag.OnClick_OpenChest(chest->SID()));
    FrameLoop::Steps(20);
    Tap(*UI::Find("UIRoomConfirm"), "Ways/1");
    auto* salvageTab = UI::i->object().GetBelow<UIAlterSalvageTab>();
    ASSERT_TRUE(salvageTab);
    EXPECT_TRUE(Input::TapPoint(*salvageTab->object().Descendant("Sort"))) << "the tab must lie above the bag";
    const auto name = [&](const Unit& unit, bool isTrainedFirst) {
        return AccountExtension::ToSortingName(unit, UnitSortMethod::Default, isTrainedFirst);
    };
    // Lists are ordered by these names, and the smaller name comes first. The last argument alone
    // turns the order of the trained and the untrained hero around.
    EXPECT_LT(name(*doubles[1], true), name(*doubles[0], true));
    EXPECT_LT(name(*doubles[0], false), name(*doubles[1], false))
        << "trained heroes must come last, so that the player doesn't salvage them by mistake";
}

TEST_F(AltarAndFortress, CreateHeroesFromFragments)
{
    Open<UIAlterCraftTab>("Altar");
    Tap(*UI::Find("UIAlterWindow"), "ShopTab");
    EXPECT_FALSE(UI::Find("UIAlterCraftTab")) << "only one tab may be open";
    EXPECT_TRUE(UI::Find("UIAlterWindow")->Child("ShopTab/On")->isActive()) << "the open tab is marked";
    auto& tab = *UI::i->object().GetBelow<UIAlterUnitFragmentShopTab>();
    Tap(tab.productFilter->object(), "Nature");
    for (const auto* icon : tab.productIconGrid->object().GetAllBelow<UIHeroProductIcon>())
        EXPECT_EQ(UIHeroProductIcon::HeroOf(*icon->product)->attribute.force(), UnitForceName::Nature);
    Product& oru = *ProductTable::i->FindInstance([](const Product& each) { return each.MID() == "Hero_Oru"; });
    // The price itself names the asset that pays for it, so the test repeats neither the kind of
    // fragment nor the amount.
    Asset& fragments = *AssetExtension::ToAssetEntity(oru.GetCurrentPrice(1)->model);
    const auto before = RosterSize();
    // One fragment less than the price is the largest amount that must still be refused. Adding
    // one below reaches the price exactly, so the purchase leaves zero.
    fragments.Set(oru.GetCurrentPrice(1)->amount - 1);
    // The icon is searched for on each call, because the frame may show another one after a
    // product is selected.
    const auto isPriceDimmed = [&] { return tab.slotFrame->GetBelow<UIAssetIcon>()->sprite->alpha < 1; };
    tab.OnClick_ProductIcon(oru);
    FrameLoop::Steps(5);
    EXPECT_TRUE(isPriceDimmed());
    Screen::SavePicture("pictures/altar/fragments.png");
    Tap(tab.object(), "Purchase");
    EXPECT_EQ(RosterSize(), before);
    EXPECT_EQ(tab.selectedProduct, &oru) << "the product must stay selected";
    EXPECT_FALSE(UINewMark::GetState(NewMarkKey::FragmentShopUpdated));
    fragments.Add(1);
    FrameLoop::Steps(2);
    EXPECT_TRUE(UINewMark::GetState(NewMarkKey::FragmentShopUpdated)) << "the altar must say that it has a hero";
    tab.OnClick_ProductIcon(oru);
    FrameLoop::Steps(2);
    EXPECT_FALSE(UINewMark::GetState(NewMarkKey::FragmentShopUpdated)) << "the player has seen the hero now";
    EXPECT_EQ(tab.purchaseButton->object().Get<Sprite>()->sprite, UI::SPRITE_FORMAT_BUTTON_ON);
    EXPECT_FALSE(isPriceDimmed());
    Tap(tab.object(), "Purchase");
    EXPECT_EQ(RosterSize(), before + 1);
    EXPECT_TRUE(UICreateUnitNotice::isPlaying());
    EXPECT_EQ(fragments.currentAmount(), 0);
    // Only a successful purchase clears the selection. The refused one above has kept it.
    EXPECT_FALSE(tab.selectedProduct);
    MenuTable::FindMenu("Altar")->Close();
    FrameLoop::Steps(20);
    EXPECT_FALSE(UI::Find("UIAlterUnitFragmentShopTab")) << "the tab must close with its window";
}
