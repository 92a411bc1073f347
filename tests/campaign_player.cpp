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

// Six different heroes: the best who holds the line, the best who heals, and the best of all others.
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

// The rarer it is, the better; and among equals, the more options help in a fight.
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

// What a window does can be done once its door is open.
bool IsOpen(const char* window)
{
    const Menu* menu = MenuTable::FindMenu(window);
    return menu && menu->isUnlocked() && menu->data && menu->data->prefab;
}
}

std::string Player::Name()
{
    return habits == Habits::Careless ? "careless" : habits == Habits::Plain ? "plain" : "keen";
}

void Player::Prepare()
{
    if (habits == Habits::Careless) return FillPlaces();
    if (IsOpen("Quest")) CollectRewards();
    if (IsOpen("Bag")) OpenChests();
    if (habits == Habits::Keen && IsOpen("Forge")) {
        Forge();
        DrawAnew();
    }
    if (IsOpen("Inventory")) Equip();
    if (habits == Habits::Keen && IsOpen("Shop")) UseTheShop();
    if (IsOpen("Shop")) CallHeroes();
    if (IsOpen("Altar")) CallFromFragments();
    if (habits == Habits::Keen && IsOpen("Altar")) JoinHeroes();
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

// --- equipment: the rarest of each kind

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

// Once there is nothing rarer to forge, he spends his material on the options of what he would take apart.
void Player::DrawAnew()
{
    constexpr int places = 6;
    for (int place = 0; place < places; ++place)
        if (const Item* worn = WornIn(place); !worn || worn->rarity() < Rarity::Legendary) return;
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

// Where there is none he buys more, or takes those apart whom he doesn't train.
bool Player::MakeRoomForAHero()
{
    const Storage& roster = Storage::roster;
    const auto isFull = [&] { return roster.size() >= roster.limit(); };
    StorageLevelingData larger;
    larger.currentLevel = roster.level();
    if (isFull() && !roster.isMaxLevel()) roster.levelUpRequest.Ask(larger);
    return !isFull() || TakeHeroesApart();
}

// One each day for nothing; who is keen calls more for gems, as long as enough are left to promote all six, and buys
// gold when the city is full.
void Player::CallHeroes()
{
    constexpr int gemsForPromotion = 3000;
    const auto find = [](const char* model) {
        return ProductTable::i->FindInstance([&](const Product& product) { return product.MID() == model; });
    };
    const auto canSpareFor = [](const Product& product) {
        return Gems().currentAmount() >= product.GetCurrentPrice(1)->amount + gemsForPromotion;
    };
    Product &free = *find("Heroes_Free"), &call = *find("Heroes_Epic"), &gold = *find("Gold");
    if (free.hasFreeStock() && MakeRoomForAHero()) free.RequestPurchase(1, true);
    if (habits != Habits::Keen) return;
    const auto hasAll = [] {
        return std::ranges::all_of(BestOf(&Unit::star), [](const Unit* hero) { return hero->star() == 5; });
    };
    while (canSpareFor(call) && !hasAll() && MakeRoomForAHero()) call.RequestPurchase(1, false);
    while (canSpareFor(gold) && hasAll()) gold.RequestPurchase(1, false);
}

// Everybody follows the red mark that says whose fragments are complete.
void Player::CallFromFragments()
{
    for (Product* hero : ProductTable::i->FindInstances(
             [](const Product& product) { return product.category() == ProductCategory::AlterUnitFragmentShopTab; }))
        while (hero->GetCurrentPrice(1)->IsConsumable() && MakeRoomForAHero()) hero->RequestPurchase(1, false);
}

// As many as the altar takes at once, the least first, of those whom he doesn't train.
bool Player::TakeHeroesApart()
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

// Watches each video, takes the day's gifts, reads his mail, and has the Watch pay him.
void Player::UseTheShop()
{
    for (const char* tab : {"UI/Tabs/UIShopGemTab", "UI/Tabs/UIShopGoldTab"})
        for (const FreeCurrency* gift : Resources::Template(tab)->GetAllBelow<FreeCurrency>(true)) {
            if (!gift->isOpen()) continue;
            auto& left = TimeController::GetIntDailyRefresh(gift->counter);
            for (; left.Value() > 0; left.Set(left.Value() - 1))
                AssetExtension::ToAssetEntity(gift->asset)->Add(gift->amount);
        }
    const auto find = [](const char* model) -> Product& {
        return *ProductTable::i->FindInstance([&](const Product& product) { return product.MID() == model; });
    };
    for (const char* video : {"Gems", "GoldFilm", "TorchFilm"})
        for (int left = find(video).snapshot->stock_current; left > 0; --left)
            find(video).ReportPurchaseRequest(1, false);
    // Of the chests for a video he takes one a day.
    static std::int64_t lastDay = 0;
    const std::int64_t today = WallClock::LocalTicks() / (86400 * WallClock::ticksPerSecond);
    if (std::exchange(lastDay, today) != today && MakeRoomForAHero())
        for (const char* chest : {"Heroes_Magic", "Items_Magic", "ShopItem_ItemChest_Epic_01"})
            find(chest).ReportPurchaseRequest(1, true);
    if (Account::i->GetSubscriptionExpireRemainTime("WatchPay").ticks == 0 && Gold().currentAmount() >= 1000)
        find("WatchPay").RequestPurchase(1, false);
    for (Message* message : std::vector(MessageTable::i->instanceList)) message->Read();
}

// Those he has no use for go to the altar, three for one with a star more, if that one is new and has more stars than
// somebody whom he trains.
void Player::JoinHeroes()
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

// The cheapest level comes first, so that nobody falls behind: of those with the most stars, and of the turrets.
void Player::Train()
{
    const auto price = [](const Unit* unit) {
        const LevelFees* fees = UnitExtension::ToUnitLevelRequirements(*unit);
        return fees ? (*fees)[0].amount : 0;
    };
    for (bool hasSpent = true; hasSpent;) {
        std::vector<Unit*> pupils = BestOf(&Unit::star);
        if (habits == Habits::Keen && IsOpen("Fortress"))
            for (Unit* turret : Owned(UnitCategoryName::Turret)) pupils.push_back(turret);
        std::ranges::stable_sort(pupils, {}, price);
        hasSpent = std::ranges::any_of(pupils, [](Unit* unit) { return Improve(*unit); });
    }
}

// --- the line-up

std::vector<Unit*> Player::LineUp()
{
    return DeckOf(UnitCategoryName::Combatant).slot.units();
}

void Player::SetLineUp(const std::vector<Unit*>& heroes)
{
    DeckSlotControl& places = DeckOf(UnitCategoryName::Combatant).slot;
    for (int i = 0; i < places.Count(); ++i) places.SetSlotUnit(i, i < std::ssize(heroes) ? heroes[i] : nullptr);
}

// The strongest as they are now; whoever is new trains first. Those who shoot stand behind.
void Player::ChooseHeroes()
{
    std::vector<Unit*> heroes = BestOf([](const Unit* hero) { return UnitExtension::ToBattleScore(*hero); });
    std::ranges::stable_sort(heroes, {}, [](const Unit* hero) { return hero->attribute.attackType(); });
    SetLineUp(heroes);
    if (!IsOpen("Fortress")) return;
    DeckSlotControl& posts = DeckOf(UnitCategoryName::Turret).slot;
    int post = 0;
    for (Unit* turret : Owned(UnitCategoryName::Turret))
        if (turret->level() > 0 && post < posts.Count()) posts.SetSlotUnit(post++, turret);
}

// Whoever has no place gets an empty one.
void Player::FillPlaces()
{
    std::vector<Unit*> heroes = LineUp();
    for (Unit* hero : Owned(UnitCategoryName::Combatant))
        if (heroes.size() < 6 && std::ranges::none_of(heroes, [&](const Unit* other) { return other == hero; }))
            heroes.push_back(hero);
    SetLineUp(heroes);
}

void Player::UseSkills(float seconds)
{
    static constexpr float glance = 0.5f, thought = 3;
    if (habits == Habits::Careless || (sinceSkill += seconds) < (habits == Habits::Keen ? glance : thought)) return;
    sinceSkill = 0;
    std::vector<UISkillButton*> lit = UISkillButton::list;
    std::erase_if(lit, [](const UISkillButton* button) { return !button->ability || !button->abilityIsCastable; });
    if (!lit.empty())
        lit[Random::Range(0, static_cast<int>(lit.size()))]->ability->caster->figure->AI->state->CastSkill();
}

void Player::TakeTorch()
{
    Asset& torches = *AssetExtension::ToAssetEntity(Asset::stageTicket);
    if (torches.currentAmount() == 0) {
        WallClock::Advance(24 * 60 * 60);
        FrameLoop::Steps(2);
    }
    torches.Consume(1);
}
