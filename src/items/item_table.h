// The definitions of items, the costs of their levels and grades, and the table of the items that the player owns.
#pragma once

#include "core/item_enums.h"
#include "core/ranges.h"
#include "core/unit_enums.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "items/item.h"
#include "units/level_tables.h"
#include "units/new_mark_keeper.h"
#include "units/unit_effect_enums.h"

class ItemReference : public InstanceReference {
public:
    std::string model;
    IconData icon;
    TranslationData translation;
    Rarity rarity = Rarity::None;
    std::string set;
    ItemCategory category = ItemCategory::None;
    ItemSubCategory subCategory = ItemSubCategory::None;
    // The attack type of the units that the item suits. Other units can wear it, too.
    UnitAttackTypeName type = UnitAttackTypeName::None;
    float chance = 0;
    struct MainData {
        UnitEffectProperty property = UnitEffectProperty::None;
        MinMaxFloat value;
        float leveling = 0, upgrading = 0;
    };
    MainData main; // the effect that Item::main() returns; only shown as text, never applied to units
    // Models of the effects from which an item gets its random options.
    struct OptionData {
        std::vector<std::string> mains, uniques;
        std::vector<std::string> availables; // if empty, all effects of the item's rarity
        int count = 0;                       // how many of `availables` an item gets, all from different groups
    };
    OptionData option;
    std::string mainGroup, uniqueGroup;

    FIELDS(model, rarity, set, chance)
    void SubInitializeData(const InstanceScheme& row) override;
};

class ItemTable : public DisposableDatabase<ItemTable, Item, ItemSnapshot, ItemReference> {
    CLASS(ItemTable, Database)
    // Items load after the assets, and so receive events after them. When a request is reported, the assets pay its fee
    // before the item changes.
    int allocationOrder() const override { return 1; }
    bool usePostprocessReferenceList() const override { return true; }
    Coroutine PostprocessReferenceList() override;

    void RefreshNewMark() { newMark.Refresh(); }

private:
    NewMarkKeeper newMark{NewMarkKey::ItemUpdated,
                          [this] { return InstanceExists([](const Item& item) { return item.isNew(); }); }};
};

class ItemLevelReference : public LevelReference {};

class ItemLevelTable : public LevelTable<ItemLevelTable, ItemLevelReference> {
    CLASS(ItemLevelTable, Database)
};

class ItemGradeReference : public LevelReference {
public:
    int level_capacity = 0; // the level that an item needs for the next grade
    int star = 0;           // despite its name, the highest grade that items can reach

    FIELDS_OF(LevelReference, level_capacity, star)
    void SubInitializeData(const InstanceScheme& row) override
    {
        LevelReference::SubInitializeData(row);
        MID = FormatText("{0}_{1}_{2}", idx, level_capacity, star);
    }
};

class ItemGradeTable : public LevelTable<ItemGradeTable, ItemGradeReference> {
    CLASS(ItemGradeTable, Database)
};
