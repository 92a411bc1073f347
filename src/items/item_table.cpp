/*
 * Reads item definitions from table rows and draws the random parts of new items.
 * SubInitializeData() fills one definition, then PostprocessReferenceList() completes empty option
 * lists from the effect table, whose definitions must be loaded by then. RollOptions() turns a
 * definition's effects into dice and stores the models that it draws in the snapshot.
 */
#include "items/item_table.h"

#include "core/dice.h"
#include "core/env.h"
#include "core/strings.h"
#include "units/unit_effect.h"

#include <algorithm>

DEFINE_CLASS(ItemTable)
DEFINE_CLASS(ItemLevelTable)
DEFINE_CLASS(ItemGradeTable)

void ItemReference::SubInitializeData(const InstanceScheme& row)
{
    icon = {row["icon_atlas"], row["icon_sprite"]};
    translation = {row["key_title"], row["key_description"]};
    category = row["category_main"];
    subCategory = row["category_sub"];
    type = row["unit_type"];
    main = {row["main_property"],
            {row["main_value_min"], row["main_value_max"]},
            row["main_value_leveling"],
            row["main_value_upgrading"]};
    option = {row["option_main"], row["option_unique"], row["option_availables"], row["option_count"]};
    // Invalid names must go, because PostprocessReferenceList() fills only lists that are empty.
    std::erase_if(option.availables, StringValidationExtension::IsNotValid);
    mainGroup = row["option_main_group"];
    uniqueGroup = row["option_unique_group"];
}

Coroutine ItemTable::PostprocessReferenceList()
{
    for (ItemReference* item : referenceList()) {
        if (item->option.count < 1 || !item->option.availables.empty()) continue;
        for (const UnitEffectReference* effect : UnitEffectTable::i->referenceList())
            if (effect->rarity == item->rarity) item->option.availables.push_back(effect->model);
    }
    co_return;
}

// --- random options

using EffectDice = Dice<UnitEffectReference*>;

static EffectDice ToDice(const std::vector<std::string>& models)
{
    // The chance is assigned, not added, so a model listed twice is no likelier.
    OrderedMap<UnitEffectReference*, float> chances;
    for (UnitEffectReference* effect : UnitEffectExtension::ToUnitEffectModelList(models))
        chances[effect] = static_cast<float>(effect->chance);
    return EffectDice(chances);
}

static void Roll(const std::vector<std::string>& models, std::string& option)
{
    if (const UnitEffectReference* drawn = ToDice(models).Throw()) option = drawn->model;
}

void ItemSnapshot::RollOptions(const ItemReference& reference)
{
    Roll(reference.option.mains, mainOptionModel);
    Roll(reference.option.uniques, uniqueOptionModel);

    EffectDice dice = ToDice(reference.option.availables);
    subOptionModels.resize(reference.option.count);
    // With a count of 3 and effects of groups A, A and B, the first two draws use up both groups.
    // The third finds nothing, so in a new item that option stays empty.
    for (std::string& option : subOptionModels) {
        const UnitEffectReference* drawn = dice.Throw();
        if (!drawn) return;
        option = drawn->model;
        // This is a copy, because RemoveKey() changes the dice during the loop.
        const auto rest = dice.data();
        for (const auto& entry : rest)
            if (entry.first->group == drawn->group) dice.RemoveKey(entry.first);
    }
}

ItemSnapshot::ItemSnapshot(const ItemReference& reference)
    : InstanceSnapshot(reference), model(reference.model), guid(Get::GUID()), star(1), grade(1), level(1),
      value(reference.main.value.value())
{
    // This draws only the options, so rolling again leaves value, star, grade and level alone.
    RollOptions(reference);
}
