// The definitions of items, what their levels and grades cost, and the table of all that the player owns.
#pragma once

#include "core/item_enums.h"
#include "core/ranges.h"
#include "core/unit_enums.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "items/item.h"
#include "units/level_tables.h"
#include "units/lobby_mark.h"
#include "units/unit_effect_enums.h"

class ItemScheme : public ModelScheme {
public:
    std::string icon_atlas, icon_sprite, key_title, key_description;
    Rarity rarity = Rarity::None;
    std::string set;
    ItemCategory category_main = ItemCategory::Weapon;
    ItemSubCategory category_sub = ItemSubCategory::Sword;
    UnitAttackTypeName unit_type = UnitAttackTypeName::None;
    float chance = 0;
    UnitEffectProperty main_property = UnitEffectProperty::None;
    float main_value_min = 0, main_value_max = 0, main_value_leveling = 0, main_value_upgrading = 0;
    std::vector<std::string> option_main, option_unique, option_availables;
    int option_count = 0;
    std::string option_main_group, option_unique_group;

    FIELDS(model, icon_atlas, icon_sprite, key_title, key_description, rarity, set, category_main, category_sub,
           unit_type, chance, main_property, main_value_min, main_value_max, main_value_leveling, main_value_upgrading,
           option_main, option_unique, option_availables, option_count, option_main_group, option_unique_group)
};

class ItemReference : public InstanceReference {
public:
    std::string model;
    IconData icon;
    TranslationData translation;
    Rarity rarity = Rarity::None;
    std::string set;
    ItemCategory category = ItemCategory::None;
    ItemSubCategory subCategory = ItemSubCategory::None;
    UnitAttackTypeName type = UnitAttackTypeName::None; // of the units that it is made for
    float chance = 0;
    struct MainData {
        UnitEffectProperty property = UnitEffectProperty::None;
        MinMaxFloat value;
        float leveling = 0, upgrading = 0;
    };
    MainData main; // the value that is shown with it
    // Models of the effects that it can have.
    struct OptionData {
        std::vector<std::string> mains, uniques;
        std::vector<std::string> availables; // without any: all of the item's rarity
        int count = 0;                       // so many of the availables, each of another group
    };
    OptionData option;
    std::string mainGroup, uniqueGroup;

    void SubInitializeData(const ItemScheme& scheme);
};

class ItemTable : public DisposableDatabase<ItemTable, Item, ItemSnapshot, ItemScheme, ItemReference> {
    CLASS(ItemTable, Database)
    int allocationOrder() const override { return 1; } // after the assets, which pay for it
    bool usePostprocessReferenceList() const override { return true; }
    Routine PostprocessReferenceList() override;

    void RefreshNewMark() { newMark.Refresh(); }

private:
    LobbyMark newMark{NewMarkKey::ItemUpdated,
                      [this] { return InstanceExists([](const Item& item) { return item.isNew(); }); }};
};

class ItemLevelScheme : public LevelScheme<std::uint32_t> {};

class ItemLevelReference : public InstanceReference {
public:
    int idx = 0;
    LevelFees requirement; // to rise from this level

    void SubInitializeData(const ItemLevelScheme& scheme)
    {
        idx = scheme.idx;
        requirement = scheme.Fees();
    }
};

class ItemLevelTable : public LevelTable<ItemLevelTable, ItemLevelScheme, ItemLevelReference> {
    CLASS(ItemLevelTable, Database)
};

class ItemGradeScheme : public LevelScheme<std::uint32_t> {
public:
    int level_capacity = 0, star = 0;
    FIELDS_OF(LevelScheme, level_capacity, star)

protected:
    std::string GetMID() const override { return FormatText("{0}_{1}_{2}", idx, level_capacity, star); }
};

class ItemGradeReference : public InstanceReference {
public:
    int idx = 0;
    int level_capacity = 0; // the level at which the grade can be raised
    int star = 0;           // the highest grade
    LevelFees requirements;

    void SubInitializeData(const ItemGradeScheme& scheme)
    {
        idx = scheme.idx;
        level_capacity = scheme.level_capacity;
        star = scheme.star;
        requirements = scheme.Fees();
    }
};

class ItemGradeTable : public LevelTable<ItemGradeTable, ItemGradeScheme, ItemGradeReference> {
    CLASS(ItemGradeTable, Database)
};
