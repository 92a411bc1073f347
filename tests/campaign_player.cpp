#include "campaign_player.h"

#include "abilities/ability.h"
#include "account/account.h"
#include "account/achievement.h"
#include "account/asset.h"
#include "account/storages.h"
#include "common/battle_settings.h"
#include "common/this_game_manager.h"
#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "events/events.h"
#include "figures/figure.h"
#include "items/item_sets.h"
#include "items/item_table.h"
#include "items/recipes.h"
#include "screens/battle/ui_skill_button.h"
#include "screens/shop/free_currency.h"
#include "shop/chest.h"
#include "shop/message.h"
#include "shop/product.h"
#include "stages/deck.h"
#include "ui/menu.h"
#include "ui/widgets/new_mark.h"
#include "units/salvage_refund.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

#include <algorithm>
#include <functional>

namespace {
Deck& DeckOf(UnitCategoryName category)
{
    return *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, category, 0);
}

std::vector<Unit*> Owned(UnitCategoryName category)
{
    return UnitTable::i->FindInstances(
        [&](const Unit& unit) { return unit.isWritable() && unit.attribute.category() == category; });
}

// Returns six different heroes with the highest `worth`: a tank, a healer and four others.
template <class Worth>
std::vector<Unit*> BestOf(Worth worth)
{
    std::vector<Unit*> heroes = Owned(UnitCategoryName::Combatant), chosen;
    std::ranges::stable_sort(heroes, std::greater(), worth);
    const auto take = [&](auto isWanted) {
        const auto found = std::ranges::find_if(heroes, [&](const Unit* hero) {
            return isWanted(hero->attribute.role()) &&
                   std::ranges::none_of(chosen, [&](const Unit* other) { return other->model() == hero->model(); });
        });
        if (found != heroes.end()) chosen.push_back(*found);
    };
    take([](UnitRoleName role) { return role == UnitRoleName::Tanker; });
    take([](UnitRoleName role) { return role == UnitRoleName::Healer; });
    for (int i = 0; i < 4; ++i)
        take([](UnitRoleName role) { return role != UnitRoleName::Tanker && role != UnitRoleName::Healer; });
    return chosen;
}

const Item* WornIn(int slot)
{
    return Account::i->faction()->equip.currentDeck()->GetSlot(slot)->value();
}

int SlotOf(ItemCategory category)
{
    const auto& slots = BattleSettings::i->equipItemCategory;
    return static_cast<int>(std::ranges::find(slots, category) - slots.begin());
}

// Returns a value for comparing items: first by rarity, then by the number of options that help the wearer.
std::pair<Rarity, std::ptrdiff_t> WorthOf(const Item& item)
{
    std::vector<UnitEffectReference*> options = item.subOptions();
    options.push_back(item.uniqueOption());
    const auto helps = [](const UnitEffectReference* option) {
        return option && option->scope == UnitEffect::Scope::Self;
    };
    return {item.rarity(), std::ranges::count_if(options, helps)};
}

bool isBetterThanWorn(const Item& item)
{
    const Item* worn = WornIn(SlotOf(item.category()));
    return !worn || WorthOf(item) > WorthOf(*worn);
}

// Returns whether the player can open this window.
bool IsOpen(const char* window)
{
    const Menu* menu = MenuTable::FindMenu(window);
    return menu && menu->isUnlocked() && menu->data && menu->data->prefab;
}

// Returns whether the player looks for new recipes now. Keen players always do, and plain ones when the menu's button
// shows a red dot.
bool isWorthOpening(NewMarkKey dot)
{
    return Player::habits == Player::Habits::Keen || UINewMark::GetState(dot);
}

// Removes the "new" marks from a table's recipes, like the window that lists them.
template <class Table>
void MarkAsRead(Table& recipes)
{
    for (auto* recipe : recipes.FindInstances([](const auto& each) { return each.hasNewMark(); })) recipe->MarkAsRead();
}
}

std::string Player::Name()
{
    return habits == Habits::Careless ? "careless" : habits == Habits::Plain ? "plain" : "keen";
}

void Player::Prepare()
{
    if (habits == Habits::Careless) return FillEmptySlots();
    if (IsOpen("Quest")) CollectRewards();
    if (IsOpen("Bag")) OpenChests();
    if (IsOpen("Forge") && isWorthOpening(NewMarkKey::ItemRecipeUpdated)) {
        Forge();
        MarkAsRead(*ItemRecipeTable::i);
    }
    if (habits == Habits::Keen && IsOpen("Forge")) RedrawOptions();
    if (IsOpen("Inventory")) Equip();
    if (habits == Habits::Keen && IsOpen("Shop")) UseTheShop();
    if (IsOpen("Shop")) BuyHeroes();
    if (IsOpen("Altar")) {
        CreateHeroesFromFragments();
        if (isWorthOpening(NewMarkKey::UnitRecipeUpdated)) ExchangeHeroes();
        MarkAsRead(*UnitRecipeTable::i);
    }
    Train();
    ChooseHeroes();
}

Asset& Player::Gold()
{
    return *AssetExtension::ToAssetEntity(Asset::gold);
}

Asset& Player::Gems()
{
    return *AssetExtension::ToAssetEntity(Asset::gems);
}

void Player::CollectRewards()
{
    for (Achievement* achievement : AchievementTable::i->FindInstances(
             [](const Achievement& one) { return !one.reference->system && one.isComplete() && !one.isRewarded(); }))
        Events::GetReward.Ask(achievement);
}

void Player::OpenChests()
{
    for (Chest* chest : std::vector(ChestTable::i->instanceList))
        if (chest->content().type != ChestContent::Type::Unit || MakeRoomForAHero()) chest->Open();
}

// --- equipment

void Player::Forge()
{
    for (ItemRecipe* recipe : ItemRecipeTable::i->instanceList) {
        const ItemReference& made = *recipe->itemReference();
        const Item* worn = WornIn(SlotOf(made.category));
        if (!recipe->isUnlocked() || (worn && worn->rarity() >= made.rarity) || !recipe->IsComposable()) continue;
        recipe->Compose();
        recipe->Consume();
        Events::ItemCraftCountUpdateRequest.Ask(1);
        Equip();
    }
}

void Player::Equip()
{
    UnitFaction* player = Account::i->faction();
    for (Item* item : std::vector(ItemTable::i->instanceList))
        if (!item->isEquiped() && isBetterThanWorn(*item))
            Events::FactionEquipItemRequest.Ask(player, player->equip.currentDeckIndex(), SlotOf(item->category()),
                                                item);
    for (Item* item : std::vector(ItemTable::i->instanceList))
        if (item->CanBeSalvaged()) Events::ItemSalvageRequest.Ask(item);
}

// Once the heroes wear only legendary equipment, spends materials on new options for the spare legendary items. Keeps
// an item's options once the item is better than the one that the heroes wear in the same slot.
void Player::RedrawOptions()
{
    constexpr int slots = 6;
    for (int slot = 0; slot < slots; ++slot)
        if (const Item* worn = WornIn(slot); !worn || worn->rarity() < Rarity::Legendary) return;
    for (Item* item : ItemTable::i->instanceList) {
        if (item->isEquiped() || item->rarity() < Rarity::Legendary) continue;
        ItemRedice* redice = ItemExtension::ToItemRediceEntity(*item);
        while (redice && redice->IsConsumable() && !isBetterThanWorn(*item)) {
            Events::ItemRediceRequest.Ask(item);
            redice->Consume();
        }
    }
}

// --- heroes

// If the roster is full, enlarges it or salvages heroes. Returns whether there is room now.
bool Player::MakeRoomForAHero()
{
    const Storage& roster = Storage::roster;
    const auto isFull = [&] { return roster.size() >= roster.limit(); };
    StorageLevelingData larger;
    larger.currentLevel = roster.level();
    if (isFull() && !roster.isMaxLevel()) roster.levelUpRequest.Ask(larger);
    return !isFull() || SalvageHeroes();
}

// Gets the daily free hero. Spends the gems that aren't needed for promotions: first on heroes and, once the best six
// have at least three stars, on gold, which helps more.
void Player::BuyHeroes()
{
    constexpr int gemsForPromotion = 3000;
    const auto find = [](const char* model) {
        return ProductTable::i->FindInstance([&](const Product& product) { return product.MID() == model; });
    };
    const auto canSpareFor = [](const Product& product) {
        return Gems().currentAmount() >= product.GetCurrentPrice(1)->amount + gemsForPromotion;
    };
    Product &free = *find("Heroes_Free"), &call = *find("Heroes_Epic"), &gold = *find("GoldChest");
    if (free.hasFreeStock() && MakeRoomForAHero()) free.RequestPurchase(1, true);
    const auto hasGoodHeroes = [] {
        return std::ranges::all_of(BestOf(&Unit::star), [](const Unit* hero) { return hero->star() >= 3; });
    };
    while (canSpareFor(call) && !hasGoodHeroes() && MakeRoomForAHero()) call.RequestPurchase(1, false);
    while (canSpareFor(gold) && hasGoodHeroes()) gold.RequestPurchase(1, false);
}

// Creates each hero whose fragments are complete.
void Player::CreateHeroesFromFragments()
{
    for (Product* hero : ProductTable::i->FindInstances(
             [](const Product& product) { return product.category() == ProductCategory::AlterUnitFragmentShopTab; }))
        while (hero->GetCurrentPrice(1)->IsConsumable() && MakeRoomForAHero()) hero->RequestPurchase(1, false);
}

// Salvages as many heroes as the altar takes at once, those with the fewest stars first. Spares the best six.
bool Player::SalvageHeroes()
{
    if (!IsOpen("Altar")) return false;
    const std::vector<Unit*> wanted = BestOf(&Unit::star);
    std::vector<Unit*> heroes = Owned(UnitCategoryName::Combatant);
    std::erase_if(heroes, [&](const Unit* hero) {
        return hero->isSoftLocked() || std::ranges::find(wanted, hero) != wanted.end();
    });
    std::ranges::stable_sort(heroes, {}, &Unit::star);
    if (std::ssize(heroes) > ThisGameManager::currAlterNum()) heroes.resize(ThisGameManager::currAlterNum());
    for (Unit* hero : heroes) {
        for (const AssetReward& reward : SalvageRefundTable::Find(SalvageRefundType::Unit, ToText(hero->star()))->asset)
            AssetExtension::ToAssetEntity(reward.model)->Add(reward.amount);
        hero->Dispose();
    }
    return !heroes.empty();
}

// Takes the daily gifts, watches all videos, renews the subscription "WatchPay" and reads all messages.
void Player::UseTheShop()
{
    for (const char* tab : {"UI/Tabs/UIShopGemTab", "UI/Tabs/UIShopGoldTab"})
        for (const FreeCurrency* gift : Resources::Template(tab)->GetAllBelow<FreeCurrency>(true)) {
            auto& left = TimeController::GetIntDailyRefresh(gift->counter);
            for (; left.Value() > 0; left.Set(left.Value() - 1))
                AssetExtension::ToAssetEntity(gift->asset)->Add(gift->Amount());
        }
    const auto find = [](const char* model) -> Product& {
        return *ProductTable::i->FindInstance([&](const Product& product) { return product.MID() == model; });
    };
    for (const char* video : {"Gems", "GoldFilm", "TorchFilm"})
        for (int left = find(video).snapshot->stock_current; left > 0; --left)
            find(video).ReportPurchaseRequest(1, false);
    // Some chests cost a video. Takes each of them only once a day.
    static std::int64_t lastDay = 0;
    const std::int64_t today = WallClock::LocalTicks() / (86400 * WallClock::ticksPerSecond);
    if (std::exchange(lastDay, today) != today && MakeRoomForAHero())
        for (const char* chest : {"Heroes_Magic", "Items_Magic", "ShopItem_ItemChest_Epic_01"})
            find(chest).ReportPurchaseRequest(1, true);
    if (Account::i->GetSubscriptionExpireRemainTime("WatchPay").ticks == 0 && Gold().currentAmount() >= 1000)
        find("WatchPay").RequestPurchase(1, false);
    for (Message* message : std::vector(MessageTable::i->instanceList)) message->Read();
}

// Exchanges spare heroes at the altar for a new hero. The player must not have this hero yet, and it must have more
// stars than the weakest of the player's best six.
void Player::ExchangeHeroes()
{
    const std::vector<Unit*> wanted = BestOf(&Unit::star);
    const int fewest = (*std::ranges::min_element(wanted, {}, &Unit::star))->star();
    for (UnitRecipe* recipe : UnitRecipeTable::i->instanceList) {
        const std::vector<Unit*> heroes = Owned(UnitCategoryName::Combatant);
        const auto& [model, stars] = recipe->output();
        if (!recipe->isUnlocked() || stars <= fewest ||
            std::ranges::any_of(heroes, [&](const Unit* hero) { return hero->model() == model; }))
            continue;
        UnitRequirement& needed = recipe->requirementList().front();
        for (Unit* hero : heroes)
            if (needed.currentCount() < needed.count && std::ranges::find(wanted, hero) == wanted.end() &&
                recipe->IsSelectable(*hero, needed))
                needed.Select(*hero);
        if (recipe->CheckCraftable() && recipe->Compose())
            recipe->Consume();
        else
            recipe->Cancel();
    }
}

bool Player::Improve(Unit& unit)
{
    const int level = unit.level(), grade = unit.grade();
    Events::UnitLevelUpRequest.Ask(&unit, 1);
    if (unit.level() > level) return true;
    if (unit.attribute.category() != UnitCategoryName::Combatant) return false;
    Events::UnitUpgradeRequest.Ask(&unit, 1);
    return unit.grade() > grade;
}

// Levels up the best six heroes and the turrets. Buys the cheapest level first, so that nobody falls behind.
void Player::Train()
{
    const auto price = [](const Unit* unit) {
        const LevelFees* fees = UnitExtension::ToUnitLevelRequirements(*unit);
        return fees ? (*fees)[0].amount : 0;
    };
    for (bool hasSpent = true; hasSpent;) {
        std::vector<Unit*> units = BestOf(&Unit::star);
        if (IsOpen("Fortress"))
            for (Unit* turret : Owned(UnitCategoryName::Turret)) units.push_back(turret);
        std::ranges::stable_sort(units, {}, price);
        hasSpent = std::ranges::any_of(units, [](Unit* unit) { return Improve(*unit); });
    }
}

// --- the deck

std::vector<Unit*> Player::Heroes()
{
    return DeckOf(UnitCategoryName::Combatant).slot.units();
}

void Player::SetHeroes(const std::vector<Unit*>& heroes)
{
    DeckSlotControl& slots = DeckOf(UnitCategoryName::Combatant).slot;
    for (int i = 0; i < slots.Count(); ++i) slots.SetSlotUnit(i, i < std::ssize(heroes) ? heroes[i] : nullptr);
}

// Chooses the heroes with the highest battle score, melee heroes for the front slots.
void Player::ChooseHeroes()
{
    std::vector<Unit*> heroes = BestOf([](const Unit* hero) { return UnitExtension::ToBattleScore(*hero); });
    std::ranges::stable_sort(heroes, {}, [](const Unit* hero) { return hero->attribute.attackType(); });
    SetHeroes(heroes);
    if (!IsOpen("Fortress")) return;
    DeckSlotControl& posts = DeckOf(UnitCategoryName::Turret).slot;
    int post = 0;
    for (Unit* turret : Owned(UnitCategoryName::Turret))
        if (turret->level() > 0 && post < posts.Count()) posts.SetSlotUnit(post++, turret);
}

// Puts heroes who aren't in the deck into its empty slots.
void Player::FillEmptySlots()
{
    std::vector<Unit*> heroes = Heroes();
    for (Unit* hero : Owned(UnitCategoryName::Combatant))
        if (heroes.size() < 6 && std::ranges::none_of(heroes, [&](const Unit* other) { return other == hero; }))
            heroes.push_back(hero);
    SetHeroes(heroes);
}

void Player::UseSkills(float seconds)
{
    static constexpr float keenPause = 0.5f, plainPause = 3; // seconds between two skills
    if (habits == Habits::Careless || (sinceSkill += seconds) < (habits == Habits::Keen ? keenPause : plainPause))
        return;
    sinceSkill = 0;
    std::vector<UISkillButton*> ready = UISkillButton::list;
    std::erase_if(ready, [](const UISkillButton* button) { return !button->ability || !button->abilityIsCastable; });
    if (!ready.empty())
        ready[Random::Range(0, static_cast<int>(ready.size()))]->ability->caster->figure->AI->state->CastSkill();
}

void Player::TakeTorch()
{
    static int battlesToday = 0;
    Asset& torches = *AssetExtension::ToAssetEntity(Asset::stageTicket);
    if (torches.currentAmount() == 0 || battlesToday == battlesPerDay) {
        WallClock::Advance(24 * 60 * 60);
        FrameLoop::Steps(2);
        battlesToday = 0;
    }
    ++battlesToday;
    torches.Consume(1);
}
