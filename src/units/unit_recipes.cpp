/*
 * Checks whether a recipe can be crafted, and exchanges the selected heroes and the asset for a
 * new hero. CheckCraftable() judges the heroes already selected, whereas CheckReady() and
 * CanFill() search for heroes that could be selected. Compose() has to run before Consume(),
 * because it uses a hero from the selection that Consume() clears. Selections are kept in the
 * recipe's reference, not in its snapshot.
 */
#include "units/unit_recipes.h"

#include "account/asset.h"
#include "events/events.h"
#include "units/unit_table.h"

#include <algorithm>
#include <span>

DEFINE_CLASS(UnitRecipeTable)

void UnitRecipeReference::SubInitializeData(const InstanceScheme& row)
{
    initialUnlockState = row["initial_unlock_state"];
    output = {row["output_model"], row["output_star"]};
    requirementList = {UnitRequirement{row["requirement_0_force"], row["requirement_0_model"],
                                       row["requirement_0_star"], row["requirement_0_count"]},
                       UnitRequirement{row["requirement_1_force"], row["requirement_1_model"],
                                       row["requirement_1_star"], row["requirement_1_count"]},
                       UnitRequirement{row["requirement_2_force"], row["requirement_2_model"],
                                       row["requirement_2_star"], row["requirement_2_count"]},
                       UnitRequirement{row["requirement_3_force"], row["requirement_3_model"],
                                       row["requirement_3_star"], row["requirement_3_count"]}};
    assetRequirement = {row["requirement_asset_model"], row["requirement_asset_amount"]};
}

UnitRecipeSnapshot::UnitRecipeSnapshot(const UnitRecipeReference& reference)
    : ModelSnapshot(reference), isUnlocked(reference.initialUnlockState)
{}

void UnitRecipe::OnCreate()
{
    ListenToRequest(Events::UnitRecipeUnlockRequest, Events::UnitRecipeUnlockDone, true);
    ListenToRequest(Events::UnitRecipeLockRequest, Events::UnitRecipeLockDone, false);
    Trigger::Register(*this);
}

UnitReference* UnitRecipe::unitReference() const
{
    return UnitTable::Find(output().model, output().star);
}

bool UnitRecipe::Contains(const Unit& unit) const
{
    return std::ranges::any_of(requirementList(), [&](const UnitRequirement& each) { return each.Contains(unit); });
}

bool UnitRecipe::IsSelectable(const Unit& unit, const UnitRequirement& requirement) const
{
    // A hero selected for another requirement is refused, but one selected for this requirement
    // still passes.
    return !unit.isTouring() && (requirement.Contains(unit) || !Contains(unit)) && requirement.IsConsumable(unit);
}

bool UnitRecipe::CheckCraftable() const
{
    return std::ranges::all_of(requirementList(), [](const UnitRequirement& each) { return each.IsConsumable(); }) &&
           reference->assetRequirement.IsConsumable();
}

bool UnitRecipe::CheckCraftableView() const
{
    return CanFill(requirementList().size()) && reference->assetRequirement.IsConsumable();
}

bool UnitRecipe::CheckMainCraftableView() const
{
    return CanFill(1);
}

bool UnitRecipe::CheckReady()
{
    // Shared by all requirements, so that no hero counts twice. If two requirements each ask for 2
    // of the same hero and the player has 3, the first takes 2 and the second fails.
    std::vector<const Unit*> taken;
    // Finishes all requirements before judging the result, because a check that stopped at the
    // first failure would leave old values in the later isConsumable flags.
    for (UnitRequirement& requirement : requirementList()) requirement.isConsumable = requirement.IsConsumable(taken);
    return std::ranges::all_of(requirementList(), &UnitRequirement::isConsumable) &&
           reference->assetRequirement.IsConsumable();
}

bool UnitRecipe::CanFill(std::size_t requirements) const
{
    std::vector<const Unit*> taken;
    // `requirements` must not exceed 4, the size of the array, or first() would reach past its
    // end.
    return std::ranges::all_of(std::span(requirementList()).first(requirements),
                               [&](const UnitRequirement& each) { return each.IsConsumable(taken); });
}

Unit* UnitRecipe::Compose()
{
    return Unit::Create(true, UnitFactionName::Player, output().model, output().star, 1,
                        requirementList().front().GetSelection(0));
}

void UnitRecipe::Consume()
{
    // Nothing is checked here. Callers need a successful CheckCraftable() and a hero from
    // Compose() first, or the selected heroes would be lost for nothing.
    for (UnitRequirement& requirement : requirementList()) {
        const auto given = requirement.selection();
        // Cleared before the heroes are disposed of, so the requirement doesn't hold on to units
        // that are gone.
        requirement.ClearSelection();
        for (Unit* unit : given) unit->Dispose();
    }
    RequirementExtension::Consume(reference->assetRequirement);
}

void UnitRecipe::Cancel()
{
    for (UnitRequirement& requirement : requirementList()) requirement.ClearSelection();
}
