// A piece of equipment that the player owns. A faction wears the items of its current equipment deck. Their effects
// apply to the faction itself, and to all its units that are living beings.
//
//   Item* sword = Item::Create("Sword_Rare");
//   sword->mainOption()                                 // its main effect, or `nullptr`
//
// Screens change an item by requests on the event bus, such as "ItemLockRequest" or "ItemSalvageRequest".
#pragma once

#include "data/instance.h"
#include "events/trigger.h"
#include "items/item_reference.h"
#include "items/item_snapshot.h"
#include "units/unit_effect.h"

#include <array>
#include <memory>

class ItemGradeReference;
class ItemLevelReference;
class ItemRecipe;
class ItemRedice;
class ItemSet;
class ItemTable;
class Unit;
class UnitFaction;

class Item : public DisposableInstance<ItemSnapshot, ItemReference, ItemTable>, public ITriggerEventListener {
public:
    using Category = ItemCategory;
    using SubCategory = ItemSubCategory;
    using SortMethod = ItemSortMethod;
    using RecipeSortMethod = ItemRecipeSortMethod;
    static constexpr const char *LOG_FORMAT_ENTITY_LIST =
                                    "<color=#FFFFFF>{0}</color> => rarity: {1}, category: {2}-{3}, type: {4}\n"
                                    "<color=#b58900>{5}</color> <color=#586e75>{6}</color>",
                                *LOG_FORMAT_ENTITY_NOT_FOUND = "Item Not Found: {0}";
    static constexpr int maxLevel = 20;
    static constexpr std::array categoryList{Category::Weapon, Category::Subweapon, Category::Helmet,
                                             Category::Armor,  Category::Accessory, Category::Rune};
    static constexpr std::array subCategoryList{SubCategory::Sword, SubCategory::Axe, SubCategory::Mace};

    // Creates an item with random options. Returns `nullptr` if there is no such model. The caller checks whether the
    // inventory has room.
    static Item* Create(const std::string& model);
    // Returns `nullptr` if the item no longer exists.
    static Item* Find(const std::string& SID);
    using DisposableInstance::DisposableInstance;
    ~Item() override;

    // --- properties
    const std::string& model() const { return reference->model; }
    Rarity rarity() const { return reference->rarity; }
    Category category() const { return reference->category; }
    SubCategory subCategory() const { return reference->subCategory; }
    UnitAttackTypeName type() const { return reference->type; }
    const IconData& icon() const { return reference->icon; }
    const TranslationData& translation() const { return reference->translation; }
    ItemSet* set() const; // `nullptr` if it belongs to no set
    bool isLocked() const { return snapshot->is_locked; }
    int star() const { return snapshot->star; }
    int grade() const { return snapshot->grade; }
    int level() const { return snapshot->level; } // star, grade and level don't change the effects
    bool isEquiped() const;                       // it is in an equipment deck of any faction
    bool isSalvaging = false;
    bool CanBeSalvaged() const { return !isLocked() && !isEquiped(); }
    bool CanBeRediced() const { return !isEquiped(); } // else units would keep the old options' effects

    // --- effects. Units get the effects of the options, but not that of main(), which only ToString() shows.
    // mainOption() and uniqueOption() return `nullptr` if the item has no such option.
    UnitEffectReference& main() const;
    UnitEffectReference* mainOption() const;
    UnitEffectReference* uniqueOption() const;
    std::vector<UnitEffectReference*> subOptions() const;

    // --- changes. Each is reported and saved.
    void SetLocked(bool value);
    void Lock() { SetLocked(true); }
    void Unlock() { SetLocked(false); }
    void SetLevel(int value);
    void SetGrade(int value);
    void AddGrade(int amount) { SetGrade(grade() + amount); }
    void SetStar(int value);
    void StarUp(int amount) { SetStar(star() + amount); }
    void Composite(Item& material);            // uses up the other item to add a star
    void Enchant(UnitEffectReference& option); // only reports ItemEnchant: the option isn't used
    void Redice();                             // gives the item new random options
    void Salvage();

    // Returns whether the item's effects apply to the unit: only living beings wear items, not structures.
    bool IsApplicable(const Unit& unit) const;
    bool IsApplicable(const UnitFaction&) const { return true; }

    void OnCreate() override;
    void OnDispose() override;
    void OnSetNew(bool value) override;
    std::string ToString() const override;

private:
    void ListenToRequests();
    bool CheckItemLevelUpCondition() const { return level() < maxLevel; }
    void LevelUp();
    void MarkAsNew() { SetNew(); }
    void OnPromote();
    static void RefreshNewMark();

    mutable std::unique_ptr<UnitEffectReference> mainData;
};

struct ItemExtension {
    // Return the item or the recipe. If it no longer exists, log an error and return `nullptr`.
    static Item* ToItemEntity(const std::string& itemSID);
    static ItemRecipe* ToItemRecipeEntity(const std::string& recipeSID);
    // Returns the cost of new random options for the item, or `nullptr` if the table has no row for it.
    static ItemRedice* ToItemRediceEntity(const Item& item);

    // --- costs of the next level and of the next grade; `nullptr` if the table has no row for it
    static ItemLevelReference* ToItemLevelModel(const Item& item);
    static bool IsLevelUpPossible(const Item& item) { return item.level() < Item::maxLevel; }
    static bool isLevelMax(const Item& item) { return item.level() == Item::maxLevel; }
    static bool IsLevelUpConsumable(const Item& item);
    static ItemGradeReference* ToItemGradeModel(const Item& item);
    static bool IsGradeUpPossible(const Item& item);
    static bool IsGradeMax(const Item& item);
    static bool IsGradeUpConsumable(const Item& item);

    // Add or remove the effects of the item's options. Units ignore effects whose scope isn't `Self`, and factions
    // ignore effects whose scope isn't `Account`.
    static void ApplyTo(const Item& item, Unit& unit);
    static void RemoveFrom(const Item& item, Unit& unit);
    static void ApplyTo(const Item& item, UnitFaction& faction);
    static void RemoveFrom(const Item& item, UnitFaction& faction);

    // Returns the category of items that an equipment slot takes, or None if there is no such slot.
    static ItemCategory ToItemSlotCategory(int index);
};
