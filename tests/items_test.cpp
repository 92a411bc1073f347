// Tests items and their effects, the chests and recipes from which items and heroes come, and the rules of the shop.
#include "events/events.h"
#include "items/item.h"

#include "account/account.h"
#include "account/asset.h"
#include "account/storages.h"
#include "common/object_pool.h"
#include "complaints.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/screen.h"
#include "items/item_sets.h"
#include "items/item_table.h"
#include "items/recipes.h"
#include "loaded_tables.h"
#include "shop/black_market_product.h"
#include "shop/chest.h"
#include "shop/loot.h"
#include "shop/loot_particle.h"
#include "shop/message.h"
#include "shop/product.h"
#include "stages/stage_kinds.h"
#include "started_game.h"
#include "units/unit_faction.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

#include <gtest/gtest.h>
#include <set>

namespace {
constexpr auto Player = UnitFactionName::Player;

// Each test starts from a freshly installed account with all tables loaded and 100'000 of each of
// two currencies and two materials. The tests write this amount as a literal, as in `100'000 - 8`,
// so a change of it must be made there too.
struct Items : testing::Test {
    void SetUp() override
    {
        // A fixed time makes everything that depends on the clock repeatable. Tests move it
        // themselves with WallClock::Advance.
        WallClock::Set(WallClock::ToTicks({2031, 3, 7, 22, 0, 0, 0, 0}));
        AddManagers();
        InstallSettings();
        Start();
        for (const char* asset : {"Currency_001", "Currency_002", "Material_Iron", "Material_Emberglass"})
            Find(asset).Set(100'000);
    }

    // Loads the account and all tables, as the game does at its start.
    static void Start()
    {
        // The installation is a coroutine that needs several frames, so the frames must run before
        // Account::i is used. A test can call Start a second time to act out a restart. The tables
        // are then loaded again, so pointers to items or units must be looked up anew.
        FrameLoop::StartCoroutine(Account::Install(&CreateAsset<Account>()));
        FrameLoop::Steps(4);
        Account::i->SetTutorialComplete(); // until then, each start creates a new account
        LoadAllTables();
    }

    // Replaces the rows of one table. All other resources stay the same.
    static void Replace(const std::string& table, const std::string& rows)
    {
        // The folder is noted before the new rows are written and put back only after they are
        // loaded. In this order just this one load sees the new rows, and a later load reads from
        // the same folder as before. Tests fetch their pointers to the rows and products of the
        // table after this call.
        const std::string shipped = Resources::Folder();
        WriteTable(table, rows);
        LoadTables({table});
        Resources::SetFolder(shipped);
    }

    // The model must belong to an existing asset, because the result is dereferenced without a
    // check.
    static Asset& Find(const std::string& model) { return *AssetExtension::ToAssetEntity(model); }
    static std::int64_t Gold() { return Find(Asset::gold).currentAmount(); }
    // The `true` puts the hero into the roster. Units that are created with `false` take no place
    // there.
    static Unit& CreateHero(const char* model, int star) { return *Unit::Create(true, Player, model, star, 1); }

    // These helpers send the same kind of request event as the rest of the game instead of calling
    // the item directly. So the conditions under which a request is refused are tested as well.
    static void LevelUp(Item& item) { Events::ItemLevelUpRequest.Ask(&item, 1); }
    static void Salvage(Item& item) { Events::ItemSalvageRequest.Ask(&item); }
    static void Redice(Item& item) { Events::ItemRediceRequest.Ask(&item); }

    static void Equip(Item& item, int slot = 0)
    {
        // The 0 is the deck. All items that these helpers put on go into the first deck, which
        // matters as soon as a test focuses another one.
        Events::FactionEquipItemRequest.Ask(UnitFactionTable::Find(Player), 0, slot, &item);
    }
    static void Unequip(Item& item, int slot = 0)
    {
        Events::FactionUnequipItemRequest.Ask(UnitFactionTable::Find(Player), 0, slot, &item);
    }

    // Returns all stats of a unit as text.
    static std::string Stats(const Unit& unit)
    {
        // The space after each value keeps neighbours apart. Without it, the values 1 and 23 would
        // give the same text as 12 and 3.
        std::string text;
        for (int stat = 0; stat < unitStatCount; ++stat)
            text += ToText(unit.data.managed[static_cast<UnitStat>(stat)].value()) + " ";
        return text;
    }

    // Describes everything that the player owns.
    static std::set<std::string> Possessions()
    {
        // A set ignores the order of the lists, which may differ after a restart. Two entries with
        // exactly the same text count as one. Units appear only with their SID, so a change of
        // their stats doesn't show here and has to be compared with Stats().
        std::set<std::string> all;
        for (const Item* item : ItemTable::i->instanceList) {
            const ItemSnapshot& saved = *item->snapshot;
            // Level, options, lock and wear are part of the text, so a request that changes just
            // one of them already makes two results differ.
            std::string text =
                FormatText("{0} level {1} {2} {3}{4} {5}", item->ToString(), item->level(), saved.uniqueOptionModel,
                           item->isLocked() ? "locked " : "", item->isEquiped() ? "worn" : "", saved.value);
            for (const std::string& option : saved.subOptionModels) text += " " + option;
            all.insert(text);
        }
        for (const Chest* chest : ChestTable::i->instanceList) all.insert(chest->ToString());
        for (const ItemSet* set : ItemSetTable::i->instanceList)
            all.insert(FormatText("{0} pieces of {1}", set->found(), set->MID()));
        for (const Unit* unit : UnitTable::i->instanceList) all.insert(unit->SID());
        for (const Asset* asset : AssetTable::i->instanceList)
            all.insert(FormatText("{0} {1}", asset->model(), asset->currentAmount()));
        return all;
    }

    static ItemRecipe& Recipe(const char* model)
    {
        return *ItemRecipeTable::i->FindInstance([&](const ItemRecipe& each) { return each.MID() == model; });
    }
};

struct Products : Items {
    // Reads the saved products again, as at the next start of the game. Returns the first one.
    static Product& Restart()
    {
        // The saved rows lie in the data folder, so the resources point there for this one load.
        // Changes must have been saved before, which is why tests run some frames first. Products
        // from before the call are replaced, so callers must go on with the returned one.
        const std::string shipped = Resources::Folder();
        Resources::SetFolder(Application::DataFolder() + "/resources");
        LoadTables({"ProductTable"});
        Resources::SetFolder(shipped);
        FrameLoop::Steps(2);
        return *ProductTable::i->instanceList.front();
    }
};
}

TEST_F(Items, CanBeWornAndImprovedAndAreTheSameAfterARestart)
{
    Unit& hero = CreateHero("Bram", 1);
    Chest* chest = nullptr;
    // The content of a chest is random, so chests are drawn until one holds an item. Opening the
    // unsuitable ones also frees their places in the bag. Otherwise a long run of them could fill
    // it, and Loot would return null.
    while (!chest || chest->content().type != ChestContent::Type::Item) {
        if (chest) chest->Open();
        chest = Chest::Loot(ContextName::Scenario, Rarity::Legendary, {});
        ASSERT_TRUE(chest);
    }
    chest->Open();
    chest->Open(); // has no effect on an open chest
    ASSERT_EQ(ItemTable::i->instanceList.size(), 1u);
    Item& found = *ItemTable::i->instanceList.front();
    EXPECT_EQ(found.rarity(), Rarity::Legendary);
    EXPECT_TRUE(found.mainOption() && found.uniqueOption());
    // A set keeps each group once. Four options in four groups give 4, but two options of the same
    // group would leave only 3.
    std::set<std::string> groups;
    for (const UnitEffectReference* option : found.subOptions()) groups.insert(option->group);
    EXPECT_EQ(groups.size(), 4u) << "each option must belong to a different group";

    const std::string bare = Stats(hero);
    Equip(found);
    EXPECT_NE(Stats(hero), bare);
    // The balance is taken after equipping, so that the difference contains nothing but the cost
    // of the level. The row for level 1 holds the price of the step from 1 to 2.
    const std::int64_t before = Gold();
    LevelUp(found);
    EXPECT_EQ(found.level(), 2);
    EXPECT_EQ(Gold(), before - ItemLevelTable::Find(1)->requirement[0].amount);

    // Making the item and paying for it are two separate steps. Compose returns the new item, and
    // Consume then takes the material, here 8 iron.
    Item& made = *Recipe("Sword_Magic").Compose();
    Recipe("Sword_Magic").Consume();
    EXPECT_EQ(Find("Material_Iron").currentAmount(), 100'000 - 8);
    FrameLoop::Step(0.02f); // saves the items, so that each further change must be saved on its own
    ItemRedice& redice = *ItemExtension::ToItemRediceEntity(made);
    std::set<std::string> drawn;
    // So many draws make it practically certain that both possible main options appear. Each draw
    // costs 2 iron, so the loop takes 80, and 99'912 remain after the 8 for the sword.
    for (int i = 0; i < 40; ++i) {
        ASSERT_TRUE(redice.IsConsumable());
        Redice(made);
        redice.Consume();
        drawn.insert(made.snapshot->mainOptionModel);
    }
    // This takes slot 0 from the item found in the chest, so the request on the next line concerns
    // a worn item. Afterwards the found item is put on again, and it is the one that must still be
    // worn after the restart.
    Equip(made);
    Redice(made);
    redice.Consume(); // costs nothing, because the game refuses to change the options of an item that is worn
    Equip(found);
    EXPECT_EQ(drawn, (std::set<std::string>{"AttackPower_Magic", "Power_Magic"}));
    EXPECT_EQ(Find("Material_Iron").currentAmount(), 100'000 - 8 - 40 * 2);
    // The lock is set late so that it is among the changes that must survive the restart.
    // Possessions() includes it in its text.
    found.Lock();
    EXPECT_EQ(made.set()->found(), 1);

    // An item that is neither locked nor worn can be salvaged. It must bring 100 gold and vanish
    // from the list, which leaves the found item and the sword.
    Item& useless = *Item::Create("Helmet_Normal");
    const std::int64_t rest = Gold();
    Salvage(useless);
    EXPECT_EQ(Gold(), rest + 100);
    EXPECT_EQ(ItemTable::i->instanceList.size(), 2u);
    // The frames give the game time to save. Without them, Start would read a state from before
    // the last changes.
    FrameLoop::Steps(2);

    // Both texts are taken before Start, because `hero` and `found` belong to the tables that it
    // replaces. From here on the hero is searched by model, and the worn item is taken from the
    // deck.
    const std::set<std::string> mine = Possessions();
    const std::string worn = Stats(hero);
    Start();
    EXPECT_EQ(Possessions(), mine);
    Unit* again = UnitTable::i->FindInstance([](const Unit& unit) { return unit.model() == "Bram"; });
    ASSERT_TRUE(again);
    EXPECT_EQ(Stats(*again), worn);
    // The item is taken off after the restart, not before it. This shows that the effects of a
    // loaded item can be removed again and leave no remainder in the stats.
    Unequip(*UnitFactionTable::Find(Player)->equip.currentDeck()->items().front());
    EXPECT_EQ(Stats(*again), bare);
    FrameLoop::Steps(2);
    Start();
    again = UnitTable::i->FindInstance([](const Unit& unit) { return unit.model() == "Bram"; });
    ASSERT_TRUE(again);
    EXPECT_EQ(Stats(*again), bare) << "the item must not be worn again after a restart";
}

TEST_F(Items, RefusedRequestsChangeNothing)
{
    // Each of the four items has just one reason to be refused: it is locked, worn or at the
    // highest level, or the tables and the gold are changed for it later. So a failure points to a
    // single rule.
    Item &locked = *Item::Create("Sword_Rare"), &worn = *Item::Create("Shield_Rare"),
         &best = *Item::Create("Armor_Rare"), &poor = *Item::Create("Rune_Rare");
    locked.Lock();
    Equip(worn, 1);
    best.SetLevel(Item::maxLevel);
    // Compares everything the player owns before and after the action. This also catches a request
    // that is refused but has already taken its price.
    const auto expectNoChange = [](const char* what, auto action) {
        const std::set<std::string> before = Possessions();
        action();
        EXPECT_EQ(Possessions(), before) << what << " must change nothing";
    };
    expectNoChange("salvaging a locked item", [&] { Salvage(locked); });
    expectNoChange("salvaging a worn item", [&] { Salvage(worn); });
    expectNoChange("drawing new options for a worn item", [&] { Redice(worn); });
    expectNoChange("levelling up an item of the highest level", [&] { LevelUp(best); });
    expectNoChange("equipping an item in a second slot", [&] { Equip(worn, 2); });

    // Without rows there is no refund for any item. This item is neither locked nor worn, so the
    // missing refund is the only reason left for refusing.
    Replace("SalvageRefundTable", "");
    expectNoChange("salvaging an item without a refund in the tables", [&] { Salvage(poor); });
    EXPECT_FALSE(poor.isSalvaging) << "must stay in the lists";

    // From here on the player has no gold, while iron and the other material are still plentiful.
    // The recipe must therefore fail because of its price in gold alone.
    Find(Asset::gold).Set(0);
    expectNoChange("levelling up without gold", [&] { LevelUp(poor); });
    EXPECT_FALSE(Recipe("Sword_Magic").IsComposable());

    ForgeReference& sword = *Recipe("Sword_Magic").reference;
    // The gold is still 0, so the fees are removed. Otherwise they would make the sword
    // unaffordable by themselves, and the check of the material would prove nothing.
    sword.feeList.clear();
    // The two entries add up to 29 iron. With 28, each entry is covered if it is looked at alone,
    // since 28 is more than 20 and more than 9, but together they are not.
    sword.requirementList = {{"Material_Iron", 20}, {"Material_Iron", 9}};
    Find("Material_Iron").Set(28);
    EXPECT_FALSE(sword.IsConsumable()) << "a material that is listed twice must suffice for both";
    Find("Material_Iron").Set(29);
    EXPECT_TRUE(sword.IsConsumable());

    Recipe("Sword_Magic").reference->output.model = "Spoon";
    expectNoChange("making an item that doesn't exist", [] { EXPECT_FALSE(Recipe("Sword_Magic").Compose()); });
    EXPECT_FALSE(Item::Create("Spoon"));
}

TEST_F(Items, TheirEffectsLastWhileTheItemsAreWorn)
{
    Unit &hero = CreateHero("Bram", 1), &turret = *Unit::Create(false, Player, "Ballista", 1, 1);
    UnitFaction& faction = *UnitFactionTable::Find(Player);
    const auto all = [&] {
        return FormatText("{0} | {1} | {2}", Stats(hero), Stats(turret), faction.goldRewardFactor.value());
    };
    // The gold factor of the faction is part of this text, because items can change the faction as
    // well as its heroes. The turret is included to show that it is left alone.
    const std::string bare = all();
    const float health = hero.data.managed[UnitStat::health].value();

    // Both items have the same options, which must count twice.
    Item &armor = *Item::Create("Armor_Rare"), &shield = *Item::Create("Shield_Rare");
    for (Item* item : {&armor, &shield}) {
        // The options are written before the items are put on, so that wearing them applies
        // exactly these. It makes the expected numbers independent of the random draw.
        item->snapshot->mainOptionModel = "Health_Rare";
        item->snapshot->subOptionModels = {"Gold_Rare", "Nothing"};
    }
    // The amount is a share of the health without items, and two equal bonuses are added, not
    // multiplied. With 100 health and an amount of 0.1, two items give 120 and not 121.
    const float more = health * UnitEffectTable::Find("Health_Rare")->amount;
    const float gold = UnitEffectTable::Find("Gold_Rare")->amount;
    Equip(armor, 3);
    Equip(shield, 1);
    EXPECT_NEAR(hero.data.managed[UnitStat::health].value(), health + 2 * more, 0.01);
    EXPECT_NEAR(faction.goldRewardFactor.value(), 1 + 2 * gold, 1e-5);
    EXPECT_NEAR(CreateHero("Bram", 1).data.managed[UnitStat::health].value(), health + 2 * more, 0.01)
        << "must also apply to later heroes";
    // The first turret stood there when the items were put on, and the second is created
    // afterwards. Neither moment may give a turret the bonus of the items.
    EXPECT_EQ(Stats(turret), Stats(*Unit::Create(false, Player, "Ballista", 1, 1)));

    // The second deck is empty, so focusing it must end all effects, although no item was taken
    // off. Focusing the first deck again brings them back.
    Events::FactionEquipDeckFocusRequest.Ask(&faction, 1);
    EXPECT_EQ(all(), bare);
    EXPECT_TRUE(armor.isEquiped()) << "must count as worn, because it is still in the other deck";
    Events::FactionEquipDeckFocusRequest.Ask(&faction, 0);
    Unequip(armor, 3);
    EXPECT_NEAR(hero.data.managed[UnitStat::health].value(), health + more, 0.01);
    // The armor is already off. Taking it off a second time must not subtract its bonus again, or
    // the stats would end below those at the start.
    Unequip(armor, 3);
    shield.Dispose();
    EXPECT_EQ(all(), bare) << "the effects must end when the item is destroyed";
}

TEST_F(Items, NoChestDropsIntoAFullBag)
{
    // Unopened chests take up the bag, so dropping them fills it. Each one must succeed until the
    // limit is reached.
    while (Account::i->bagSize() < Account::i->bagSizeLimit())
        ASSERT_TRUE(Chest::Loot(ContextName::Scenario, Rarity::Normal, {}));
    const std::set<std::string> before = Possessions();
    EXPECT_FALSE(Chest::Loot(ContextName::Scenario, Rarity::Normal, {}));
    EXPECT_EQ(Possessions(), before);
    // Opening a chest frees its place, so that the next one can drop.
    ChestTable::i->instanceList.front()->Open();
    EXPECT_TRUE(Chest::Loot(ContextName::Scenario, Rarity::Normal, {}));
    EXPECT_FALSE(Chest::Loot(ContextName::Arena, Rarity::Normal, {})) << "no chests must drop in the arena";
}

TEST_F(Items, ARecipeExchangesThreeHeroesForABetterOne)
{
    // The pointer is dereferenced at once, so the tables must contain a recipe for a hero with two
    // stars. Its first requirement asks for three heroes, as the next lines check.
    UnitRecipe& recipe =
        *UnitRecipeTable::i->FindInstance([](const UnitRecipe& each) { return each.output().star == 2; });
    UnitRequirement& needed = recipe.requirementList().front();
    ASSERT_EQ(needed.count, 3);
    Unit* heroes[]{&CreateHero("Bram", 1), &CreateHero("Bram", 1), &CreateHero("Bram", 1)};
    // These two must not be taken for material: one has too many stars, and the other is a turret,
    // though it has the right number of stars.
    Unit &better = CreateHero(recipe.output().model.c_str(), 2), &turret = CreateHero("Ballista", 1);
    // The first check asks whether the roster holds enough suitable heroes, the second whether
    // they are also selected. Nobody is selected yet, so only the first one succeeds.
    EXPECT_TRUE(recipe.CheckCraftableView());
    EXPECT_FALSE(recipe.CheckCraftable());
    EXPECT_FALSE(recipe.IsSelectable(better, needed)) << "must accept only heroes with one star";
    // With one hero locked, two suitable ones are left for the three that are needed. If the
    // turret or the better hero counted, the check would still succeed.
    heroes[0]->SetLock(true);
    EXPECT_FALSE(recipe.CheckCraftableView()) << "must count neither locked heroes nor turrets";
    heroes[0]->SetLock(false);
    for (Unit* hero : heroes) needed.Select(*hero);
    // Selecting the same hero again must not count him twice. Otherwise one hero could stand in
    // for several.
    needed.Select(*heroes[0]);
    EXPECT_EQ(needed.currentCount(), 3);
    EXPECT_FALSE(recipe.IsSelectable(*heroes[0], recipe.requirementList()[1]))
        << "must not accept a hero who is already selected";

    Find(Asset::gold).Set(0);
    EXPECT_FALSE(recipe.CheckCraftable());
    Find(Asset::gold).Set(100'000);
    ASSERT_TRUE(recipe.CheckCraftable());
    // As with items, Compose makes the hero and Consume then takes the gold and the selected
    // heroes. The selection must stay as it is until Consume has run.
    const Unit* made = recipe.Compose();
    recipe.Consume();
    ASSERT_TRUE(made);
    EXPECT_EQ(made->star(), 2);
    // The three exchanged heroes are gone, and the others keep their order, with the new hero at
    // the end. The cast is needed only to match the element type of the list.
    EXPECT_EQ(UnitTable::i->instanceList, (std::vector<Unit*>{&better, &turret, const_cast<Unit*>(made)}));
    EXPECT_LT(Gold(), 100'000);
    EXPECT_EQ(needed.currentCount(), 0);
}

TEST_F(Items, LootChancesGrowWithLevelRankAndLuck)
{
    // Without a bonus, the chances of loot are close to 0. With one, they are so large that the loot always drops.
    const std::string enemies =
        "<Item>" +
        Cells("context=Scenario&quality=Normal&stage_from=1&stage_to=5&chance_empty=1"
              "&chance_chest_magic=0.0001&chance_gold=0.0001&amount_gold_min=10&amount_gold_max=10"
              "&chance_gem=0.0001&amount_gem_min=3&amount_gem_max=3") +
        "</Item>";
    // The only row covers the stages 1 to 5, so stage 6 has no loot at all. The tests below use
    // both sides of this border.
    Replace("LootChanceTable", enemies);
    Replace("LootLevelMatrixTable", "<Item>" + Cells("level_from=10&level_to=20&key=Gem&value=2000000000") + "</Item>");
    // The bonus for epic chests belongs to a kind of loot that the row above doesn't offer. It
    // must not make such a chest drop, so a boss still gives gold only.
    Replace("LootRankMatrixTable", "<Item>" + Cells("rank=Boss&key=Gold&value=2000000000") + "</Item><Item>" +
                                       Cells("rank=Boss&key=ChestEpic&value=2000000000") + "</Item>");
    UnitFaction& faction = *UnitFactionTable::Find(Player);
    // The factor starts at 1 and becomes 1.55. The row gives 10 gold, so a drop is worth 15.5, and
    // the player receives 15 because the fraction is dropped.
    faction.goldRewardFactor.AddModifier(std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 0.55f));
    const auto luck = std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1e9f);

    // Lets one enemy of the given rank drop its loot in the given stage and describes what the
    // player got. The rank chooses the row of the rank table, the level that of the level table,
    // and the night the row of chances.
    const auto drop = [&](int level, UnitRankName rank, int night) {
        UnitReference* kind = UnitTable::i->FindReference([&](const UnitReference& each) {
            return each.attribute.rank() == rank && each.attribute.form() == UnitFormName::Lifeform;
        });
        Unit& enemy = Unit::Create(false, UnitFactionName::Bot, level, *kind);
        const DefenceStage stage(StageExtension::ToStageModel(ContextName::Scenario, StageQuality::Normal, night),
                                 night);
        // Gold and gems are emptied before each drop, so the balances afterwards are the loot
        // itself. Chests stay in the list from one call to the next and are therefore counted as a
        // difference.
        Find(Asset::gold).Set(0);
        Find(Asset::gems).Set(0);
        const std::size_t chests = ChestTable::i->instanceList.size();
        AccountExtension::ToLoot(enemy, stage);
        enemy.Dispose();
        return FormatText("{0} gold, {1} gems, {2} chests", Gold(), Find(Asset::gems).currentAmount(),
                          ChestTable::i->instanceList.size() - chests);
    };
    Random::Seed(1);
    EXPECT_EQ(drop(1, UnitRankName::Regular, 1), "0 gold, 0 gems, 0 chests");
    // Level 10 is the lowest level with the bonus for gems, so this also checks that the range
    // includes its lower end.
    EXPECT_EQ(drop(10, UnitRankName::Regular, 1), "0 gold, 3 gems, 0 chests");
    EXPECT_EQ(drop(1, UnitRankName::Boss, 5), "15 gold, 0 gems, 0 chests");
    EXPECT_EQ(drop(1, UnitRankName::Boss, 6), "0 gold, 0 gems, 0 chests")
        << "must drop nothing in a stage without a row";
    faction.chestChance.AddModifier(luck);
    // The luck applies to chests alone, so gold and gems remain at 0 for the same enemy that
    // dropped nothing before. The row offers only magic chests, which settles the rarity.
    EXPECT_EQ(drop(1, UnitRankName::Regular, 1), "0 gold, 0 gems, 1 chests");
    EXPECT_EQ(ChestTable::i->instanceList.back()->rarity(), Rarity::Magic);
}

TEST_F(Products, AreDeliveredForTheirFullPriceOnly)
{
    for (Product* product : ProductTable::i->instanceList) {
        const AssetRequirement* price = product->GetCurrentPrice(1);
        // Products that have no price for a single piece can't be tested for too little money.
        if (!price || product->reference->output.type == ProductOutputType::Subscription) continue;
        Asset& paying = Find(price->model);
        paying.Set(price->amount - 1);
        std::set<std::string> before = Possessions();
        product->RequestPurchase(1, false);
        EXPECT_EQ(Possessions(), before) << product->MID() << " must not be delivered for less than its price";
        EXPECT_EQ(product->purchaseCount(), 0);

        // With exactly the price in hand the purchase must succeed and leave 0. Together with the
        // attempt above, this fixes the limit to a single unit.
        paying.Set(price->amount);
        product->RequestPurchase(1, false);
        EXPECT_EQ(paying.currentAmount(), 0) << product->MID();
        EXPECT_EQ(product->purchaseCount(), 1);
        // Puts the balance back to what it was when `before` was taken. Otherwise the payment
        // alone would make the two sets differ, and a product that was paid but not delivered
        // would pass.
        paying.Set(price->amount - 1);
        if (product->reference->output.type != ProductOutputType::Empty) {
            EXPECT_NE(Possessions(), before) << product->MID() << " must be delivered";
        }
    }

    Find(Asset::gold).Set(1000);
    // For each of these types, the product promises a model that doesn't exist. The purchase must
    // fail before the 10 gold are taken.
    for (const char* type : {"FixedAsset", "UnitChest", "Unit"}) {
        Replace("ProductTable",
                "<Item>" +
                    Cells(FormatText("model=Air_{0}&output_type={0}&output_model=Air&price_standard_01_"
                                     "model=Currency_001&price_standard_01_value=10&output_value_standard=1",
                                     type)) +
                    "</Item>");
        ProductTable::i->instanceList.front()->RequestPurchase(1, false);
        EXPECT_EQ(Gold(), 1000) << type;
    }
}

// Returns a row of ProductTable that sells one gold coin for diamonds, and has one piece in stock. `rest` begins with
// the price. More cells can follow, as in "1&output_duration=2".
static std::string Bread(const std::string& rest)
{
    // The argument is joined directly to the last cell, so the price has to stay at the end. A
    // purchase uses up the whole stock of 1, and without cells for restocking the product stays
    // sold out.
    return "<Item>" +
           Cells("model=Bread&output_type=FixedAsset&output_model=Currency_001&output_value_first_time=1&"
                 "output_value_standard=1&initial_enability=true&stock_initial=1&stock_consume=1&stock_max=1&"
                 "price_standard_01_model=Currency_002&price_standard_01_value=" +
                 rest) +
           "</Item>";
}

TEST_F(Products, AFreePurchaseDoesNotRefillOthers)
{
    Replace("ProductTable",
            Bread("1") + "<Item>" +
                Cells("model=Gift&output_type=Empty&initial_enability=true&free_stock_initial=1&free_stock_consume=1&"
                      "free_stock_max=1") +
                "</Item>");
    Product &bread = *ProductTable::i->instanceList[0], &gift = *ProductTable::i->instanceList[1];
    bread.RequestPurchase(1, false);
    EXPECT_FALSE(bread.CheckPurchasingProductPurchasable());
    // The second argument asks for the free piece instead of a paid one. The bread has no way to
    // refill, so it must still be sold out after the gift is taken.
    gift.RequestPurchase(1, true);
    EXPECT_EQ(gift.purchaseCount(), 1);
    EXPECT_FALSE(bread.CheckPurchasingProductPurchasable());
}

TEST_F(Products, RefillingTheStockDoesNotRenewTheirDuration)
{
    Replace("ProductTable", Bread("1&output_duration=2&restock_cooldown=86400&restock_amount=1"));
    Product& bread = *ProductTable::i->instanceList.front();
    bread.RequestPurchase(1, false);
    EXPECT_TRUE(bread.isSubscribed());
    // Eight frames of half a second make 4 seconds, which is longer than the duration of 2.
    FrameLoop::Steps(8, 0.5f);
    EXPECT_FALSE(bread.isSubscribed());
    // One full cooldown passes, so one piece comes back into stock. The bread can be bought again,
    // but its effect must begin only with a new purchase.
    WallClock::Advance(86400);
    FrameLoop::Steps(2, 0.5f);
    EXPECT_TRUE(bread.CheckPurchasingProductPurchasable());
    EXPECT_FALSE(bread.isSubscribed());
}

TEST_F(Products, NegativePricesPayNothingAndFeesAreAddedUp)
{
    // If the negative amount were simply subtracted, the player would end with 100'007 gems.
    Replace("ProductTable", Bread("-7"));
    ProductTable::i->instanceList.front()->RequestPurchase(1, false);
    EXPECT_EQ(Find(Asset::gems).currentAmount(), 100'000);

    // Both fees use the same currency and add up to 150 gold. With 149, each fee could be paid on
    // its own but not the two together. With 151, the level rises and 1 gold is left.
    Replace("BagLevelTable", "<Item>" +
                                 Cells("idx=0&spec_bag_size=20&fee_0_model=Currency_001&fee_0_amount=100&"
                                       "fee_1_model=Currency_001&fee_1_amount=50") +
                                 "</Item><Item>" + Cells("idx=1&spec_bag_size=30") + "</Item>");
    StorageLevelingData bag;
    bag.currentLevel = 0;
    Find(Asset::gold).Set(149);
    Events::AccountBagLevelUpRequest.Ask(bag);
    EXPECT_EQ(Account::i->bagLevel(), 0);
    Find(Asset::gold).Set(151);
    Events::AccountBagLevelUpRequest.Ask(bag);
    EXPECT_EQ(Account::i->bagLevel(), 1);
    EXPECT_EQ(Gold(), 1);
}

TEST_F(Products, RowsWithMistakesAreNotSold)
{
    // Each case replaces one piece of a valid row. The first price contains the letter O instead
    // of a zero. Of the wrong output types, one is an unknown word, and the other is a number that
    // stands for no type.
    const struct {
        const char *good, *bad, *error;
    } cells[] = {
        {"_01_value>1<", "_01_value>1O<", "column price_standard_01_value"},
        {"FixedAsset", "FixedAset", "Invalid Product Output Type: Bread => -1"},
        {"FixedAsset", "99", "Invalid Product Output Type: Bread => 99"},
        {"<model>", "<store_product_type>Coins</store_product_type><model>", "Invalid Store Product Type"},
    };
    for (const auto& [good, bad, error] : cells) {
        // Old messages are removed, so that a complaint found below comes from this row.
        Log::Clear();
        std::string bread = Bread("1");
        // The text to replace must occur in the row. If it didn't, `find` would return npos and
        // `replace` would throw.
        bread.replace(bread.find(good), std::string_view(good).size(), bad);
        Replace("ProductTable", bread);
        // A loop is used because a faulty row may or may not produce a product. In both cases
        // nothing may be paid or delivered.
        for (Product* product : ProductTable::i->instanceList) product->RequestPurchase(1, false);
        EXPECT_EQ(Gold(), 100'000) << error;
        EXPECT_EQ(Find(Asset::gems).currentAmount(), 100'000) << error;
        EXPECT_NE(Complaints().find(error), std::string::npos) << Complaints();
    }

    // The first fee has letters instead of zeros. The player could easily pay the second fee of
    // 50, so the level must stay at 0 because of the faulty fee and not for lack of gold.
    Replace("BagLevelTable", "<Item>" +
                                 Cells("idx=0&fee_0_model=Currency_001&fee_0_amount=1OO&fee_1_model="
                                       "Currency_001&fee_1_amount=50") +
                                 "</Item><Item>" + Cells("idx=1&spec_bag_size=30") + "</Item>");
    Events::AccountBagLevelUpRequest.Ask({});
    EXPECT_EQ(Account::i->bagLevel(), 0);

    Replace("BlackMarketProductTable",
            "<Item>" +
                Cells("model=A&product_level=1&output_type=Aset&output_model=Currency_002&output_amount=5&"
                      "price_model=Currency_001&price_amount=10") +
                "</Item><Item>" +
                Cells("model=B&product_level=1&output_type=Asset&output_model=Currency_002&output_amount=5&"
                      "price_model=Currency_001&price_amount=1O") +
                "</Item>");
    for (const auto* row : BlackMarketProductTable::i->referenceList()) {
        // A copy is bought, because Purchase changes the deal and the row in the table should stay
        // as it was loaded.
        BlackMarketProduct deal = row->deal;
        EXPECT_FALSE(deal.Purchase()) << row->model;
    }
    EXPECT_EQ(Gold(), 100'000);
}

TEST_F(Products, RefillWhileTheGameIsClosed)
{
    // Paid and free pieces have separate stocks and separate cooldowns, 100 and 1000 seconds. The
    // different lengths show that each follows its own clock.
    Replace("ProductTable",
            "<Item>" +
                Cells("model=Bread&output_type=FixedAsset&output_model=Currency_001&output_value_first_time=5&"
                      "output_value_standard=3&output_value_bonus=1&initial_enability=true&stock_initial=4&"
                      "stock_consume=1&stock_max=4&restock_cooldown=100&restock_amount=1&free_stock_initial=1&"
                      "free_stock_consume=1&free_stock_max=1&free_restock_cooldown=1000&free_restock_amount=1&"
                      "price_standard_01_model=Currency_002&price_standard_01_value=1") +
                "</Item>");
    Find(Asset::gold).Set(0);
    Product* bread = ProductTable::i->instanceList.front();
    WallClock::Advance(1000); // doesn't count, because the wait for free bread begins when the player takes one
    FrameLoop::Steps(2);
    bread->RequestPurchase(1, true);
    // The first purchase gives 5 plus the bonus of 1, even though it is free. Each of the four
    // paid ones after it gives 3 plus 1, so the gold ends at 6 + 16 = 22.
    EXPECT_EQ(Gold(), 6) << "the first purchase must give more";
    EXPECT_FALSE(bread->hasFreeStock());
    for (int i = 0; i < 4; ++i) bread->RequestPurchase(1, false);
    EXPECT_EQ(Gold(), 6 + 4 * 4);
    EXPECT_FALSE(bread->CheckPurchasingProductPurchasable());

    FrameLoop::Steps(2);
    // In 250 seconds two pieces return, and half of the third wait has passed. So 50 seconds are
    // left, which StockCooltime gives in milliseconds. The tolerance leaves room for the frames
    // that run in between.
    WallClock::Advance(250);
    bread = &Restart();
    EXPECT_EQ(bread->snapshot->stock_current, 2);
    EXPECT_NEAR(bread->StockCooltime(), 50'000, 2000);
    EXPECT_FALSE(bread->hasFreeStock());
    // Now 1050 seconds have passed since the purchases. That is enough for the free piece, and for
    // ten paid ones, of which the stock takes only up to its maximum of 4.
    WallClock::Advance(800);
    FrameLoop::Steps(2);
    EXPECT_EQ(bread->snapshot->stock_current, 4);
    EXPECT_TRUE(bread->hasFreeStock());
}

TEST_F(Products, RefillAfterTheClockWasAhead)
{
    // The two kinds of refill are tested one after the other. Both stocks are emptied first, so
    // their sum below counts only what was refilled.
    for (const std::string refill : {"restock_cooldown=1000&restock_amount=1",
                                     "free_stock_max=1&free_restock_cooldown=1000&free_restock_amount=1"}) {
        Replace("ProductTable", Bread("1&" + refill));
        Product* bread = ProductTable::i->instanceList.front();
        bread->SetStock(0);
        bread->SetFreeStock(0);
        FrameLoop::Steps(2);
        WallClock::Advance(-8 * 3600); // as if the clock had been ahead until now
        // Twelve starts with 95 seconds each make 1140, which is enough for one refill of 1000 but
        // not for two. A start that began the wait anew would never reach it, and neither would a
        // product that waited for the old time, eight hours ahead.
        for (int start = 0; start < 12; ++start) {
            bread = &Restart();
            WallClock::Advance(95); // less than a refill takes
        }
        bread = &Restart();
        EXPECT_EQ(bread->snapshot->stock_current + bread->snapshot->free_stock_current, 1) << refill;
    }
}

TEST_F(Products, RefillTimesKeepTheirFractionOfASecond)
{
    Replace("ProductTable", Bread("1&restock_cooldown=100.5&restock_amount=1"));
    Product& bread = *ProductTable::i->instanceList.front();
    // Empties the stock, lets the given time pass and returns how many pieces came back.
    const auto refillsAfter = [&bread](double seconds) {
        bread.SetStock(0);
        WallClock::Advance(seconds);
        FrameLoop::Steps(1);
        return bread.snapshot->stock_current;
    };
    EXPECT_EQ(refillsAfter(100.5), 1);
    // A cooldown cut to 100 seconds would already refill here. The stock is still empty when the
    // next call empties it again, which must not restart the wait: 100.2 and 0.3 seconds together
    // make the full 100.5.
    EXPECT_EQ(refillsAfter(100.2), 0);
    EXPECT_EQ(refillsAfter(0.3), 1);
}

TEST_F(Products, ChestsAreRemovedOnlyAfterTheirItemsExist)
{
    Replace("ProductTable", "<Item>" +
                                Cells("model=Chests&output_type=ItemChest&output_model=Crate_Magic&"
                                      "price_standard_10_model=Currency_001&price_standard_10_value=1") +
                                "</Item>");
    std::vector<std::size_t> chests; // how many chests existed when each item was created
    TriggerRegistry created(
        Events::ItemCreateDone,
        {.confirm = {Trigger::i, [&chests] { chests.push_back(ChestTable::i->instanceList.size()); }}});
    Trigger::Register(created);
    // Buying ten pieces at once creates ten chests and opens them. The listener must see all ten
    // each time an item appears. If every chest vanished right after it was opened, the numbers
    // would fall from 10 to 1.
    ProductTable::i->instanceList.front()->RequestPurchase(10, false);
    // The listener holds a reference to the local vector, so it must be removed before the test
    // ends.
    Trigger::Unregister(created);
    EXPECT_EQ(chests, std::vector<std::size_t>(10, 10));
    EXPECT_TRUE(ChestTable::i->instanceList.empty());
}

TEST_F(Products, PurchasesSucceedEvenIfAListenerThrows)
{
    Replace("ProductTable", "<Item>" +
                                Cells("model=Gems&output_type=FixedAsset&output_model=Currency_002&"
                                      "output_value_first_time=7&output_value_standard=5&"
                                      "price_standard_01_model=Currency_001&price_standard_01_value=10") +
                                "</Item>");
    // A list keeps its elements in place while it grows. A vector would move the registries that
    // are already registered.
    std::list<TriggerRegistry> listeners;
    for (const char* event : {"AssetCurrentAmountChange", "ProductStockChange", "ChestOpen", "ChestDestroy"})
        Trigger::Register(listeners.emplace_back(
            event, TriggerHandlers{.confirm = {Trigger::i, [] { throw std::runtime_error("broken"); }}}));
    Find(Asset::gems).Set(0);
    const std::int64_t gold = Gold();
    ProductTable::i->instanceList.front()->RequestPurchase(1, false);
    ProductTable::i->instanceList.front()->RequestPurchase(1, false);
    // Both purchases must be complete despite the errors: twice 10 gold are paid, and 7 gems for
    // the first and 5 for the second purchase arrive.
    EXPECT_EQ(Gold(), gold - 20);
    EXPECT_EQ(Find(Asset::gems).currentAmount(), 7 + 5);

    Chest& chest = *Chest::Get("Chest_Scenario_Epic", {ChestContent::Type::Asset, Asset::gems, 30});
    chest.Open();
    // The second call must not pay out again, even though the listeners threw during the first. So
    // the 12 gems grow by 30 once, to 42.
    chest.Open();
    EXPECT_EQ(Find(Asset::gems).currentAmount(), 12 + 30);
    EXPECT_TRUE(chest.isDisposed());
}

TEST_F(Products, AreOnlySoldWithAPriceAndRoomForTheAsset)
{
    // There is a price for one piece but none for ten, so a purchase of ten must be refused
    // although the gems would suffice.
    Replace("ProductTable", "<Item>" +
                                Cells("model=Torches&output_type=FixedAsset&output_model=StageToken_Normal&"
                                      "output_value_first_time=10&output_value_standard=10&"
                                      "price_standard_01_model=Currency_002&price_standard_01_value=1") +
                                "</Item>");
    Product& offer = *ProductTable::i->instanceList.front();
    Asset &torches = Find(Asset::stageTicket), &gems = Find(Asset::gems);
    const struct {
        int owned, count;
        bool isSold;
    } cases[] = {{0, 10, false}, {0, 1, true}, {9989, 1, true}, {9990, 1, false}, {9999, 1, false}};
    for (const auto& [owned, count, isSold] : cases) {
        torches.Set(owned);
        gems.Set(100);
        offer.RequestPurchase(count, false);
        EXPECT_EQ(gems.currentAmount(), isSold ? 99 : 100) << owned << ", " << count;
        EXPECT_EQ(torches.currentAmount(), isSold ? owned + 10 : owned);
    }
    // The last case left 9999 torches, so the black market has no room for 5 more either and must
    // refuse too, although there is enough gold.
    BlackMarketProduct deal{BlackMarketProduct::Type::Asset, Asset::stageTicket, 5, Asset::gold, 10};
    EXPECT_FALSE(deal.Purchase());
}

TEST_F(Items, ChestsFollowTheChancesOfTheirContent)
{
    Replace("ChestContentTable", "<Item>" + Cells("model=Box&idx=0&chance=95&type=Asset&content=Iron") +
                                     "</Item><Item>" + Cells("model=Box&idx=1&chance=5&type=Asset&content=Crown") +
                                     "</Item>");
    // With a chance of 5 in 100, about 50 of 1000 rolls give a crown, with a usual deviation of
    // about 7. The limits of 20 and 90 are wide enough to hold for nearly any seed, yet they would
    // expose swapped or equal chances.
    Random::Seed(1);
    int crowns = 0;
    for (int i = 0; i < 1000; ++i) crowns += ChestContentTable::Roll("Box").model == "Crown";
    EXPECT_GT(crowns, 20);
    EXPECT_LT(crowns, 90);
}

TEST_F(Products, TheBlackMarketChargesOnlyForWhatItDelivers)
{
    const auto offers = BlackMarketProductTable::GetBlackMarketProductList(1, 8);
    // The set drops repeated rows, so a size of 8 proves that all offers are different.
    EXPECT_EQ((std::set<BlackMarketProductReference*>(offers.begin(), offers.end()).size()), 8u);
    EXPECT_EQ(BlackMarketProductTable::GetBlackMarketProductList(1, 100).size(), 100u);

    using Type = BlackMarketProduct::Type;
    // The refused deals cost too much, offer an asset that doesn't exist, offer more than one
    // hero, or ask for a currency that doesn't exist. Each has just one such reason.
    const struct {
        BlackMarketProduct deal;
        bool isSold;
    } deals[] = {
        {{Type::Asset, "Currency_002", 5, "Currency_001", 10}, true},
        {{Type::Unit, "Bram", 1, "Currency_001", 10}, true},
        {{Type::Asset, "Currency_002", 5, "Currency_001", 1'000'000}, false},
        {{Type::Asset, "Air", 5, "Currency_001", 10}, false},
        {{Type::Unit, "Bram", 5, "Currency_001", 10}, false},
        {{Type::Asset, "Currency_002", 5, "Air", 10}, false},
    };
    // The deals are copied, because Purchase has to mark the one it is called on.
    for (auto [deal, isSold] : deals) {
        const std::int64_t before = Gold();
        EXPECT_EQ(deal.Purchase(), isSold) << deal.output_model;
        EXPECT_EQ(deal.IsPurchased, isSold);
        EXPECT_EQ(Gold(), before - (isSold ? 10 : 0));
    }
    Unit::Create(false, Player, "Bram", 1, 1); // summoned in a battle, so not in the roster
    // The one hero is the Bram bought in the second deal.
    EXPECT_EQ(Account::i->rosterSize(), 1);
    while (Account::i->rosterSize() < Account::i->rosterSizeLimit()) CreateHero("Bram", 1);
    // The same kind of deal succeeded above, so the full roster is the only reason for refusing it
    // now.
    BlackMarketProduct oneTooMany{Type::Unit, "Bram", 1, "Currency_001", 10};
    const std::int64_t before = Gold();
    EXPECT_FALSE(oneTooMany.Purchase());
    EXPECT_EQ(Gold(), before);
}

TEST_F(Items, MessagesShowTheirContentAndKeepItOverARestart)
{
    using Content = ChestContent;
    const ChestReference& chest = *ChestTable::Find("Chest_Scenario_Epic");
    // A message takes its category from its content, unless another one is given, as in the third
    // case.
    const struct {
        Message* message;
        const char *category, *sprite, *title;
    } messages[] = {
        {Message::CreateNotice(), "Notice", "Icon_Menu_Postbox", "Message_Notice_Title"},
        {Message::CreateContent({Content::Type::Item, "Axe_Epic", 1}), "Item", "Axe_Epic", "Item_Axe_Epic_Title"},
        {Message::CreateContent({Content::Type::Asset, "Currency_002", 30}, "Notice"), "Notice", "Currency_002",
         "钻石"},
        {Message::CreateChest({Content::Type::Asset, "Currency_001", 7}, chest), "Chest", "Loot_Chest_Epic",
         "Message_Chest_Title"},
    };
    for (const auto& [message, category, sprite, title] : messages) {
        ASSERT_TRUE(message);
        EXPECT_EQ(ToText(message->category()), category);
        EXPECT_EQ(message->icon().spriteName, sprite);
        EXPECT_EQ(message->translation().title, title);
    }
    // An unknown category gives no message. The count of 4 after loading confirms that none was
    // saved either.
    EXPECT_FALSE(Message::CreateContent({Content::Type::Asset, "Currency_002", 30}, "Telegram"));

    FrameLoop::Steps(2);
    LoadTables({"MessageTable"});
    ASSERT_EQ(MessageTable::i->instanceList.size(), 4u);
    const std::int64_t before = Gold();
    // Dispose removes the message from the list, so the loop goes over a copy.
    for (Message* message : std::vector(MessageTable::i->instanceList)) {
        // Only the message with the chest is opened, so the gold grows by its 7, and the contents
        // of the other messages are not paid out.
        if (message->chestMID() == chest.MID) Chest::Get(message->chestMID(), message->content())->Open();
        message->Dispose();
    }
    EXPECT_EQ(Gold(), before + 7);
    // The removal must be saved as well, or the messages would come back with the next load.
    FrameLoop::Steps(2);
    LoadTables({"MessageTable"});
    EXPECT_TRUE(MessageTable::i->instanceList.empty());
}

TEST(Loot, ScattersFromWhereItDropsAndReturnsToItsPool)
{
    AddManagers();
    // The pools are filled by a coroutine, which needs some frames before Spawn can be used.
    FrameLoop::StartCoroutine(ObjectPool::RegisterLootParticles());
    FrameLoop::Steps(10);
    SceneObject* first = nullptr;
    // The second round uses the object that the first one returned to the pool. It must start at
    // the new place and show no trace of its earlier flight.
    for (const Vector3 place : {Vector3{1, 0, 2}, Vector3{-3, 0, 5}}) {
        SceneObject* loot = ObjectPool::Spawn("Loot_Gold", place, Quaternion());
        ASSERT_TRUE(loot);
        if (!first) first = loot;
        EXPECT_EQ(loot, first) << "must reuse the object from the pool";
        auto& particle = *loot->Get<AssetParticle>();
        particle.ModifyEntityCount(14);
        EXPECT_EQ(std::ranges::count_if(particle.entity, [](const auto& piece) { return piece->isActive(); }), 2);
        const SceneObject& piece = *particle.entity.front();
        EXPECT_EQ(piece.WorldPosition(), place);
        // The pieces first fly up, then lie near the ground away from where they started. They are
        // still there after 100 frames and gone after 120, when the object is free for the next
        // round.
        FrameLoop::Steps(10);
        EXPECT_GT(piece.WorldPosition().y, 0.5f);
        FrameLoop::Steps(90);
        EXPECT_TRUE(loot->isActive());
        EXPECT_NE(piece.WorldPosition(), place);
        EXPECT_NEAR(piece.WorldPosition().y, 0, 0.2f);
        FrameLoop::Steps(20);
        EXPECT_FALSE(loot->isActive());
    }
}

// Draws the loot into pictures/loot/.
TEST(Loot, IsGivenToThePlayerDuringTheBattle)
{
    // The screen is opened before the game starts, so that everything is laid out for this size
    // and can be saved as a picture.
    Screen::OpenHeadless(1080, 1920);
    StartGame();
    EnterTheLobby();
    // Four kinds of loot get the same weight, and no entry for an empty result is left. So the
    // loot appears soon enough to wait for it.
    for (LootChanceReference* row : LootChanceTable::i->referenceList())
        row->table = Dice<LootType>(OrderedMap<LootType, float>{
            {LootType::Gold, 1}, {LootType::Gem, 1}, {LootType::ChestNormal, 1}, {LootType::ChestEpic, 1}});
    const Asset &gold = *AssetExtension::ToAssetEntity(Asset::gold),
                &gems = *AssetExtension::ToAssetEntity(Asset::gems);
    const std::int64_t goldBefore = gold.currentAmount(), gemsBefore = gems.currentAmount();
    Random::Seed(1);
    ASSERT_TRUE(Stage::Translate(ContextName::Scenario, StageQuality::Normal, 1));
    StepUntil([] { return !Stage::currentIsLobby() && !UIMask::isRunning; });
    // Counts the kinds of loot received so far, from 0 to 3. Gold and gems are compared with their
    // amounts before the battle, because the player may already own some.
    const auto dropped = [&] {
        return (gold.currentAmount() > goldBefore) + (gems.currentAmount() > gemsBefore) + (Account::i->bagSize() > 0);
    };
    for (int kinds = 1; kinds <= 3; ++kinds) {
        // Waits until a further kind has arrived. If two kinds came during the last pictures, the
        // next wait ends at once.
        StepUntil([&] { return dropped() >= kinds; });
        // The frames are counted from the previous picture, so the three are taken 12, 52 and 97
        // frames after the wait has ended.
        for (const auto& [moment, frames] : {std::pair{"jumps", 12}, {"lies", 40}, {"vanishes", 45}}) {
            FrameLoop::Steps(frames);
            EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/loot/{0}_{1}.png", kinds, moment)));
        }
    }
}
