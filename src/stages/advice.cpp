#include "stages/advice.h"

#include "account/account.h"
#include "account/achievement.h"
#include "account/asset.h"
#include "account/storages.h"
#include "account/until_achieved.h"
#include "common/translation.h"
#include "items/item.h"
#include "items/item_table.h"
#include "shop/product.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "ui/menu.h"
#include "units/level_tables.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"

#include <algorithm>
#include <ranges>

static const Deck* CurrentDeck()
{
    return Account::i ? Account::i->currentScenarioDeck() : nullptr;
}

static std::string NameOf(const Unit& unit)
{
    return Translation::Get(unit.translation().title);
}

// Two slots stay locked until the player watches a video ad for each. UIDeckWindow.xml and UIInventoryEquipTab.xml use
// the same keys.
static bool isSlotOpen(const std::string& place)
{
    return (place != "DeckPlace_2" && place != "WornPlace_4") || Account::i->boolData.Get(place);
}

static bool HasRoom(const Deck& deck)
{
    for (int i = 0; i < deck.slot.Count(); ++i)
        if (!deck.slot[i] && isSlotOpen(FormatText("DeckPlace_{0}", i))) return true;
    return false;
}

// Returns the thing with the highest value, or `nullptr` if there is none.
template <class Thing, class Value>
static Thing* FindBest(const std::vector<Thing*>& things, Value valueOf)
{
    const auto best = std::ranges::max_element(things, {}, valueOf);
    return best == things.end() ? nullptr : *best;
}

// Returns the player's strongest hero outside the deck, or `nullptr`.
static const Unit* FindIdleHero(const Deck& deck)
{
    const auto idle = UnitTable::i->FindInstances(
        [&](const Unit& unit) { return UnitExtension::IsInRoster(unit) && !deck.slot.Contains(unit); });
    return FindBest(idle, [](const Unit* unit) { return UnitExtension::ToBattleScore(*unit); });
}

static bool IsOpen(const char* name)
{
    const Menu* menu = MenuTable::FindMenu(name);
    return menu && menu->isUnlocked();
}

// Returns the rarest unequipped item that fits an open, empty slot, or `nullptr`.
static const Item* FindUnusedItem()
{
    const UnitFaction* faction = Account::i->faction();
    const FactionEquipControlDeck* worn = faction ? faction->equip.currentDeck() : nullptr;
    if (!IsOpen("Inventory") || !worn) return nullptr;
    const auto unused = ItemTable::i->FindInstances([&](const Item& item) {
        return !faction->equip.ItemExists(item) && std::ranges::any_of(worn->slotList, [&](const auto& slot) {
            return !slot->value() && ItemExtension::ToItemSlotCategory(slot->index) == item.category() &&
                   isSlotOpen(FormatText("WornPlace_{0}", slot->index));
        });
    });
    return FindBest(unused, &Item::rarity);
}

// Returns whether a completed achievement has a hero as its unclaimed reward.
static bool isHeroWaiting()
{
    return AchievementTable::i->InstanceExists([](const Achievement& task) {
        return task.isDue() && std::ranges::any_of(task.reward, [](const auto& reward) {
                   return !reward->hasStarted() && reward->content && reward->content->type == ChestContentType::Unit;
               });
    });
}

static bool isPayable(const Product& product, int count = 1)
{
    const AssetRequirement* price = product.GetCurrentPrice(count);
    return price && price->IsConsumable();
}

// Of the heroes that the player doesn't own but can buy with fragments now, returns the one with the most stars.
// Returns `nullptr` if none has more than `fewestStars`.
static const UnitReference* FindHeroForFragments(int fewestStars)
{
    if (!IsOpen("Altar")) return nullptr;
    std::vector<const UnitReference*> heroes;
    for (const Product* product : ProductTable::i->FindInstances([](const Product& each) {
             return each.category() == ProductCategory::AlterUnitFragmentShopTab && isPayable(each);
         })) {
        const auto& output = product->reference->output;
        const UnitReference* hero = UnitTable::Find(output.model, output.grade);
        if (hero && hero->figure() && hero->star > fewestStars && !UnitTable::i->InstanceExists([&](const Unit& unit) {
                return unit.isWritable() && unit.model() == output.model;
            }))
            heroes.push_back(hero);
    }
    return FindBest(heroes, &UnitReference::star);
}

// Returns whether the player has gems for ten hero chests. With fewer, they should keep their gems for promotions.
static bool CanBuyHeroChests()
{
    return IsOpen("Shop") && ProductTable::i->InstanceExists([](const Product& product) {
        return product.reference->output.type == ProductOutputType::UnitChest && isPayable(product, 10) &&
               product.GetCurrentPrice(10)->model == Asset::gems;
    });
}

// Returns whether the player can buy gold without touching the gems for the next promotion of each hero.
static bool CanBuyGold(const std::vector<Unit*>& heroes)
{
    std::int64_t reserve = 0;
    for (const Unit* hero : heroes) {
        const UnitGradeReference* grade = UnitExtension::ToUnitGradeModel(*hero);
        if (!grade || hero->grade() >= hero->star()) continue; // there is no further promotion
        for (const AssetRequirement& fee : grade->requirement)
            if (fee.model == Asset::gems) reserve += fee.amount;
    }
    return IsOpen("Shop") && ProductTable::i->InstanceExists([&](const Product& product) {
        const AssetRequirement* price = product.GetCurrentPrice(1);
        return product.category() == ProductCategory::ShopGoldTab && price && price->model == Asset::gems &&
               AssetRequirement{price->model, price->amount + reserve}.IsConsumable();
    });
}

static bool CanLevelUp(const Unit& unit)
{
    return UnitExtension::IsLevelUpPossible(unit) && UnitExtension::IsLevelUpConsumable(unit);
}

// Returns the units of a deck, the lowest level first.
static std::vector<Unit*> UnitsByLevel(const Deck& deck)
{
    std::vector<Unit*> units = deck.slot.units();
    std::ranges::stable_sort(units, {}, &Unit::level);
    return units;
}

// Prefers placing a turret in an empty slot to levelling up a placed one, and placing a turret that was built already,
// which is free, to building another one.
static Advice FindTurret()
{
    const Deck* wall =
        DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Turret, 0);
    if (!wall || !IsOpen("Fortress")) return {};
    const std::vector<Unit*> placed = UnitsByLevel(*wall);
    if (std::ssize(placed) < wall->slot.Count()) {
        const auto idle = UnitTable::i->FindInstances([&](const Unit& unit) {
            return unit.isWritable() && unit.attribute.category() == UnitCategoryName::Turret &&
                   !wall->slot.Contains(unit) && (unit.level() > 0 || CanLevelUp(unit));
        });
        if (const Unit* turret = FindBest(idle, &Unit::level))
            return {AdviceKind::Fortify, "Fortress", Translation::Get("Advice_Turret", NameOf(*turret))};
    }
    for (const Unit* turret : placed)
        if (CanLevelUp(*turret))
            return {AdviceKind::Fortify, "Fortress", Translation::Get("Advice_TurretLevel", NameOf(*turret))};
    return {};
}

static bool CanPromote(const Unit& unit)
{
    return UnitExtension::IsGradeUpPossible(unit) && UnitExtension::IsGradeUpConsumable(unit);
}

const Unit* Advice::FindHero(AdviceKind kind)
{
    const Deck* deck = CurrentDeck();
    if (!deck) return nullptr;
    for (const Unit* hero : UnitsByLevel(*deck))
        if ((kind == AdviceKind::Level && CanLevelUp(*hero)) || (kind == AdviceKind::Promote && CanPromote(*hero)))
            return hero;
    return nullptr;
}

// Returns whether the player has gold for this number of level-ups of the deck's heroes. Counts the cheapest ones.
static bool CanPayLevels(const Deck& deck, std::size_t count)
{
    std::vector<LevelFees> levels;
    for (const Unit* hero : deck.slot.units()) {
        const UnitGradeReference* grade = UnitExtension::ToUnitGradeModel(*hero);
        for (int level = hero->level(); grade && level < grade->level_capacity; ++level)
            if (const UnitLevelReference* row = UnitLevelTable::Find(hero->attribute.category(), level))
                levels.push_back(row->RequirementOf(hero->attribute.rarity()));
    }
    if (levels.size() < count) return false;
    std::ranges::sort(levels, {}, [](const LevelFees& fees) { return fees.front().amount; });
    std::vector<AssetRequirement> fees;
    for (const LevelFees& level : levels | std::views::take(count)) fees.insert(fees.end(), level.begin(), level.end());
    return RequirementExtension::IsConsumable(fees);
}

static constexpr int manyLevels = 10;       // gold for this number of level-ups shouldn't lie unspent
static constexpr int victoriesBetween = 10; // from one reminder of unspent gold to the next

static Advice UseSkills()
{
    return {AdviceKind::Cast, "", Translation::Get("Advice_Skills")};
}

static BattleEnd LatestBattleEnd()
{
    return static_cast<BattleEnd>(Account::i->intData.Get(Account::KEY_INT_BATTLE_END));
}

static int VictoriesSinceReminder()
{
    return Account::i->intData.Get(Account::KEY_INT_VICTORIES_SINCE_REMINDER, victoriesBetween);
}

Advice Advice::Due()
{
    const Deck* deck = CurrentDeck();
    if (!deck) return {};
    if (!UntilAchieved::isAchieved("FirstMorning")) return UseSkills();
    if (LatestBattleEnd() != BattleEnd::Victory) return Find();

    // New players are reminded after each victory, as soon as they can pay for their first level-up.
    const bool hasGrown = std::ranges::any_of(deck->slot.units(), [](const Unit* hero) { return hero->level() > 1; });
    const int victories = VictoriesSinceReminder(); // with 0, the current reminder is repeated
    if (hasGrown && victories > 0 && victories < victoriesBetween) return {};
    const std::string reminder = Translation::Get("Guide_Growth");
    if (dismissed.contains(reminder) || !CanPayLevels(*deck, hasGrown ? manyLevels : 1)) return {};
    return {AdviceKind::Level, "Deck", reminder};
}

void Advice::OnBattleEnd(BattleEnd end)
{
    dismissed.clear();
    Account::i->intData.Set(Account::KEY_INT_BATTLE_END, static_cast<int>(end));
    if (end == BattleEnd::Victory)
        Account::i->intData.Set(Account::KEY_INT_VICTORIES_SINCE_REMINDER, VictoriesSinceReminder() + 1);
}

void Advice::OnSaid() const
{
    if (kind == AdviceKind::Level) Account::i->intData.Set(Account::KEY_INT_VICTORIES_SINCE_REMINDER, 0);
}

// Returns everything that would help this deck, the most helpful first.
static std::vector<Advice> FindAll(const Deck& deck)
{
    std::vector<Advice> found;
    const std::vector<Unit*> heroes = UnitsByLevel(deck);
    const bool hasChests = IsOpen("Bag") && Storage::bag.size() > 0;
    const Advice openChests{AdviceKind::Open, "Bag", Translation::Get("Advice_Chests")};
    if (hasChests && Storage::bag.size() >= Storage::bag.limit()) found.push_back(openChests); // new ones would be lost
    if (const Unit* idle = HasRoom(deck) ? FindIdleHero(deck) : nullptr)
        found.push_back({AdviceKind::Post, "Deck", Translation::Get("Advice_Post", NameOf(*idle))});
    if (std::ssize(heroes) < deck.slot.Count() && isHeroWaiting())
        found.push_back({AdviceKind::Task, "Quest", Translation::Get("Advice_Task")});
    // For players who leave battles to their heroes, skills help more than a few levels.
    const bool needsSkills = LatestBattleEnd() == BattleEnd::DefeatWithoutSkills && !CanPayLevels(deck, manyLevels);
    const Unit* heroToLevel = Advice::FindHero(AdviceKind::Level);
    if (heroToLevel && !needsSkills) {
        const Asset* gold = AssetExtension::ToAssetEntity(Asset::gold);
        const std::string amount = ToText(gold ? gold->currentAmount() : 0, "N0");
        found.push_back({AdviceKind::Level, "Deck", Translation::Get("Advice_Level", amount, NameOf(*heroToLevel))});
    }
    // The lobby's guide can only point at menus, so advice on skills comes last there.
    if (needsSkills && !Stage::currentIsLobby()) found.push_back(UseSkills());
    if (const Unit* ready = Advice::FindHero(AdviceKind::Promote))
        found.push_back({AdviceKind::Promote, "Deck", Translation::Get("Advice_Promote", NameOf(*ready))});
    if (const Item* item = FindUnusedItem())
        found.push_back({AdviceKind::Equip, "Inventory",
                         Translation::Get("Advice_Equip", Translation::Get(item->translation().title))});
    if (const Advice turret = FindTurret(); !turret.menu.empty()) found.push_back(turret);
    if (hasChests) found.push_back(openChests); // before new heroes and gold, which cost something
    if (Account::i->rosterSize() < Account::i->rosterSizeLimit()) {
        static constexpr int enoughStars = 3; // from here on, gold helps more than new heroes from chests
        const int fewestStars = heroes.empty() ? 0 : (*std::ranges::min_element(heroes, {}, &Unit::star))->star();
        if (const UnitReference* hero = FindHeroForFragments(fewestStars))
            found.push_back({AdviceKind::Call, "Altar",
                             Translation::Get("Advice_Fragments", Translation::Get(hero->figure()->translation.title)),
                             "AltarShop"});
        if (fewestStars < enoughStars && CanBuyHeroChests())
            found.push_back({AdviceKind::Call, "Shop", Translation::Get("Advice_Call")});
    }
    // While there is gold to spend, the player needs no more, even if they have tapped that advice away.
    if (!heroToLevel && !needsSkills && CanBuyGold(heroes))
        found.push_back({AdviceKind::Buy, "Shop", Translation::Get("Advice_Gold"), "ShopGoldTab"});
    found.push_back(needsSkills ? UseSkills() : Advice{AdviceKind::Earn, "", Translation::Get("Advice_Earn")});
    return found;
}

Advice Advice::Find()
{
    const Deck* deck = CurrentDeck();
    if (!deck) return {};
    const std::vector<Advice> all = FindAll(*deck); // the last one has no menu, so the player can't dismiss it
    return *std::ranges::find_if(all, [](const Advice& each) { return !dismissed.contains(each.text); });
}
