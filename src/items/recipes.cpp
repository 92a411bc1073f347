#include "items/recipes.h"

#include "account/asset.h"
#include "core/strings.h"
#include "data/events.h"
#include "items/item.h"
#include "items/item_table.h"
#include "platform/log.h"

#include <map>

DEFINE_CLASS(ItemRecipeTable)
DEFINE_CLASS(ItemRediceTable)

// --- costs

void ForgeReference::TakeCosts(const ForgeScheme& scheme)
{
    const auto namesNone = [](const AssetRequirement& each) {
        return StringValidationExtension::IsNotValid(each.model);
    };
    model = scheme.model;
    requirementList = {{scheme.requirement_0_model, scheme.requirement_0_amount},
                       {scheme.requirement_1_model, scheme.requirement_1_amount},
                       {scheme.requirement_2_model, scheme.requirement_2_amount},
                       {scheme.requirement_3_model, scheme.requirement_3_amount}};
    feeList = {{scheme.fee_0_model, scheme.fee_0_amount}, {scheme.fee_1_model, scheme.fee_1_amount}};
    std::erase_if(requirementList, namesNone);
    std::erase_if(feeList, namesNone);
}

bool ForgeReference::IsConsumable() const
{
    std::map<std::string, std::int64_t> needed; // what is named twice is needed twice
    for (const auto* list : {&requirementList, &feeList})
        for (const AssetRequirement& each : *list) needed[each.model] += each.amount;
    return std::ranges::all_of(
        needed, [](const auto& each) { return AssetRequirement(each.first, each.second).IsConsumable(); });
}

void ForgeReference::Consume() const
{
    for (const auto* list : {&requirementList, &feeList})
        for (const AssetRequirement& each : *list) RequirementExtension::Consume(each);
}

// --- recipes

void ItemRecipeReference::SubInitializeData(const ItemRecipeScheme& scheme)
{
    TakeCosts(scheme);
    initialUnlockState = scheme.initial_unlock_state;
    output = {scheme.output_model, scheme.output_star};
}

ItemRecipeSnapshot::ItemRecipeSnapshot(const ItemRecipeReference& reference)
    : ModelSnapshot(reference), isUnlocked(reference.initialUnlockState)
{}

void ItemRecipe::OnCreate()
{
    ListenToRequest(Events::ItemRecipeUnlockRequest, Events::ItemRecipeUnlockDone, true);
    ListenToRequest(Events::ItemRecipeLockRequest, Events::ItemRecipeLockDone, false);
    if (Trigger::i) Trigger::i->Register(*this);
}

ItemReference* ItemRecipe::itemReference() const
{
    return ItemTable::Find(output().model);
}

bool ItemRecipe::CheckMainComposableView() const
{
    return !reference->requirementList.empty() && reference->requirementList.front().IsConsumable();
}

Item* ItemRecipe::Compose()
{
    Item* made = Item::Create(output().model);
    if (!made) {
        Log::Error(FormatText(Item::LOG_FORMAT_ENTITY_NOT_FOUND, output().model));
        return nullptr;
    }
    // A second time, for who counts what was made.
    Events::ItemCreateDone.Tell(made);
    return made;
}
