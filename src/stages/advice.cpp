#include "stages/advice.h"

#include "account/account.h"
#include "account/achievement.h"
#include "account/asset.h"
#include "common/translation.h"
#include "items/item.h"
#include "items/item_table.h"
#include "stages/deck.h"
#include "ui/menu.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"

#include <algorithm>

static std::string NameOf(const Unit& unit)
{
    return Translation::Get(unit.translation().title);
}

// The strongest of those who take a rest.
static const Unit* FindRested(const Deck& deck)
{
    const auto rested = UnitTable::i->FindInstances([&](const Unit& unit) {
        return unit.attribute.faction() == UnitFactionName::Player &&
               unit.attribute.category() == UnitCategoryName::Combatant && unit.isWritable() &&
               !deck.slot.Contains(unit);
    });
    const auto strongest =
        std::ranges::max_element(rested, {}, [](const Unit* unit) { return UnitExtension::ToBattleScore(*unit); });
    return strongest == rested.end() ? nullptr : *strongest;
}

// One that nobody wears, for a place that is empty.
static const Item* FindUnused()
{
    const Menu* stores = MenuTable::i
                             ? MenuTable::i->FindInstance([](const Menu& menu) { return menu.name() == "Inventory"; })
                             : nullptr;
    const UnitFaction* side = Account::i->faction();
    const FactionEquipControlDeck* worn = side ? side->equip.currentDeck() : nullptr;
    if (!stores || !stores->isUnlocked() || !worn) return nullptr;
    return ItemTable::i->FindInstance([&](const Item& item) {
        return !side->equip.ItemExists(item) && std::ranges::any_of(worn->slotList, [&](const auto& slot) {
            return !slot->value() && ItemExtension::ToItemSlotCategory(slot->index) == item.category();
        });
    });
}

// A hero is the reward of something that the player has done.
static bool isHeroWaiting()
{
    return AchievementTable::i->InstanceExists([](const Achievement& task) {
        return !task.reference->system && task.isComplete() && !task.isRewarded() &&
               std::ranges::any_of(task.reward, [](const auto& reward) {
                   return !reward->isComplete() && reward->content && reward->content->type == ChestContentType::Unit;
               });
    });
}

static std::vector<Unit*> LineUp(const Deck& deck)
{
    std::vector<Unit*> heroes = deck.slot.units();
    std::ranges::stable_sort(heroes, {}, &Unit::level);
    return heroes;
}

const Unit* Advice::FindPupil()
{
    const Deck* deck = Account::i ? Account::i->currentScenarioDeck() : nullptr;
    if (!deck) return nullptr;
    for (const Unit* hero : LineUp(*deck))
        if (UnitExtension::IsLevelUpPossible(*hero) && UnitExtension::IsLevelUpConsumable(*hero)) return hero;
    return nullptr;
}

Advice Advice::Find()
{
    const Deck* deck = Account::i ? Account::i->currentScenarioDeck() : nullptr;
    if (!deck) return {};
    const std::vector<Unit*> heroes = LineUp(*deck);
    if (std::ssize(heroes) < deck->slot.Count()) {
        if (const Unit* rested = FindRested(*deck))
            return {AdviceKind::Post, "Deck", Translation::Get("Advice_Post", NameOf(*rested))};
        if (isHeroWaiting()) return {AdviceKind::Task, "Quest", Translation::Get("Advice_Task")};
    }
    if (const Unit* pupil = FindPupil()) {
        const Asset* gold = AssetExtension::ToAssetEntity("Currency_001");
        const std::string amount = ToText(gold ? gold->currentAmount() : 0, "N0");
        return {AdviceKind::Level, "Deck", Translation::Get("Advice_Level", amount, NameOf(*pupil))};
    }
    for (const Unit* hero : heroes)
        if (UnitExtension::IsGradeUpPossible(*hero) && UnitExtension::IsGradeUpConsumable(*hero))
            return {AdviceKind::Promote, "Deck", Translation::Get("Advice_Promote", NameOf(*hero))};
    if (const Item* item = FindUnused())
        return {AdviceKind::Equip, "Inventory",
                Translation::Get("Advice_Equip", Translation::Get(item->translation().title))};
    return {AdviceKind::Earn, "", Translation::Get("Advice_Earn")};
}
