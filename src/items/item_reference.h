// The definition of a kind of item, from which each `Item` is made.
#pragma once

#include "core/item_enums.h"
#include "core/ranges.h"
#include "core/unit_enums.h"
#include "data/icon_data.h"
#include "data/instance_data.h"
#include "data/translation_data.h"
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
