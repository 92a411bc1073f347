// A piece of equipment that the player owns. What a side wears gives its effects to the side and to all its
// living beings.
//
//   Item* sword = Item::Create("Sword_Rare_1");
//   sword->mainOption()                                 // an effect; none when it was made without
//
// Screens change an item by requests on the bus: "ItemLockRequest", "ItemLevelUpRequest", "ItemSalvageRequest" and
// so on.
#pragma once

#include "core/item_enums.h"
#include "data/icon_data.h"
#include "data/instance.h"
#include "data/translation_data.h"
#include "events/trigger.h"
#include "items/item_snapshot.h"
#include "units/unit_effect.h"

#include <array>
#include <memory>

class ItemGradeReference;
class ItemLevelReference;
class ItemRecipe;
class ItemRedice;
class ItemReference;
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

    // A freshly rolled one; none when there is no such model. Whether there is room for it, the caller asks.
    static Item* Create(const std::string& model);
    // None when it is gone.
    static Item* Find(const std::string& SID);
    using DisposableInstance::DisposableInstance;
    ~Item() override;

    // --- what it is
    const std::string& model() const;
    Rarity rarity() const;
    Category category() const;
    SubCategory subCategory() const;
    UnitAttackTypeName type() const;
    const IconData& icon() const;
    const TranslationData& translation() const;
    ItemSet* set() const; // none when it belongs to no set
    bool isLocked() const { return snapshot->is_locked; }
    int star() const { return snapshot->star; }
    int grade() const { return snapshot->grade; }
    int level() const { return snapshot->level; }
    bool isEquiped() const; // a side has it in one of its decks
    bool isSalvaging = false;
    bool CanBeSalvaged() const { return !isLocked() && !isEquiped(); }
    bool CanBeRediced() const { return !isEquiped(); } // whoever wears it has its old options

    // --- its effects. That of the main value counts nowhere, so no screen shows it. The others may be missing.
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
    void Composite(Item& material); // a star for another item
    void Enchant(UnitEffectReference& option);
    void Redice(); // its options are drawn anew
    void Salvage();

    // Buildings wear nothing, each side does.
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
    static void RefreshNewMarks();

    mutable std::unique_ptr<UnitEffectReference> mainData;
};

struct ItemExtension {
    // Each none, with a line in the log, when it is gone.
    static Item* ToItemEntity(const std::string& itemSID);
    static ItemRecipe* ToItemRecipeEntity(const std::string& recipeSID);
    // How its options are drawn anew; none when they can't be.
    static ItemRedice* ToItemRediceEntity(const Item& item);

    // --- what its next level and its next grade take. None beyond the table.
    static ItemLevelReference* ToItemLevelModel(const Item& item);
    static bool IsLevelUpPossible(const Item& item) { return item.level() < Item::maxLevel; }
    static bool isLevelMax(const Item& item) { return item.level() == Item::maxLevel; }
    static bool IsLevelUpConsumable(const Item& item);
    static ItemGradeReference* ToItemGradeModel(const Item& item);
    static bool IsGradeUpPossible(const Item& item);
    static bool IsGradeMax(const Item& item);
    static bool IsGradeUpConsumable(const Item& item);

    // Puts on and takes off the effects of all its options, those for units or those for the side.
    static void ApplyTo(const Item& item, Unit& unit);
    static void RemoveFrom(const Item& item, Unit& unit);
    static void ApplyTo(const Item& item, UnitFaction& faction);
    static void RemoveFrom(const Item& item, UnitFaction& faction);

    // What an equipment slot takes: None for one that doesn't exist.
    static ItemCategory ToItemSlotCategory(int index);
};
