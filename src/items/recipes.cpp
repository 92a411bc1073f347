/*
 * Reads what the forge charges and makes, checks and pays those costs, and creates the items of
 * recipes. Materials and fees are kept in separate lists, but checking and paying both go through
 * costs(), which joins them. Compose() neither checks nor pays, so its caller asks IsComposable()
 * first and calls Consume() once an item was made.
 */
#include "items/recipes.h"

#include "account/asset.h"
#include "core/strings.h"
#include "engine/log.h"
#include "events/events.h"
#include "items/item.h"
#include "items/item_table.h"

DEFINE_CLASS(ItemRecipeTable)
DEFINE_CLASS(ItemRediceTable)

// --- costs

void ForgeReference::SubInitializeData(const InstanceScheme& row)
{
    const auto namesNone = [](const AssetRequirement& each) {
        return StringValidationExtension::IsNotValid(each.model);
    };
    requirementList = {{row["requirement_0_model"], row["requirement_0_amount"]},
                       {row["requirement_1_model"], row["requirement_1_amount"]},
                       {row["requirement_2_model"], row["requirement_2_amount"]},
                       {row["requirement_3_model"], row["requirement_3_amount"]}};
    feeList = {{row["fee_0_model"], row["fee_0_amount"]}, {row["fee_1_model"], row["fee_1_amount"]}};
    // A row has fixed columns for four materials and two fees. Without the unnamed ones, either
    // list can end up empty.
    std::erase_if(requirementList, namesNone);
    std::erase_if(feeList, namesNone);
}

std::vector<AssetRequirement> ForgeReference::costs() const
{
    std::vector<AssetRequirement> all = requirementList;
    all.insert(all.end(), feeList.begin(), feeList.end());
    return all;
}

bool ForgeReference::IsConsumable() const
{
    return RequirementExtension::IsConsumable(costs());
}

void ForgeReference::Consume() const
{
    for (const AssetRequirement& cost : costs()) RequirementExtension::Consume(cost);
}

// --- recipes

void ItemRecipeReference::SubInitializeData(const InstanceScheme& row)
{
    // This fills the cost lists; without it the recipe would be free.
    ForgeReference::SubInitializeData(row);
    initialUnlockState = row["initial_unlock_state"];
    output = {row["output_model"], row["output_star"]};
}

ItemRecipeSnapshot::ItemRecipeSnapshot(const ItemRecipeReference& reference)
    : ModelSnapshot(reference), isUnlocked(reference.initialUnlockState)
{}

void ItemRecipe::OnCreate()
{
    ListenToRequest(Events::ItemRecipeUnlockRequest, Events::ItemRecipeUnlockDone, true);
    ListenToRequest(Events::ItemRecipeLockRequest, Events::ItemRecipeLockDone, false);
    Trigger::Register(*this);
}

ItemReference* ItemRecipe::itemReference() const
{
    return ItemTable::Find(output().model);
}

bool ItemRecipe::CheckMainComposableView() const
{
    // If a row leaves requirement_0 unnamed, requirement_1 has moved to the front and is the one
    // checked. A recipe that costs only fees gives false here, even when IsComposable() is true.
    return !reference->requirementList.empty() && reference->requirementList.front().IsConsumable();
}

Item* ItemRecipe::Compose()
{
    Item* made = Item::Create(output().model);
    if (!made) {
        Log::Error(FormatText(Item::LOG_FORMAT_ENTITY_NOT_FOUND, output().model));
        // The caller must not call Consume() after `nullptr`, or the player pays without getting
        // an item.
        return nullptr;
    }
    // Listeners get this event twice for a crafted item: Item::Create() has already reported it.
    Events::ItemCreateDone.Report(made);
    return made;
}
