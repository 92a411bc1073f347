// Recipes of the altar: some heroes and an asset go, another hero comes. For each of its four requirements the player
// selects the heroes that he gives.
//
//   if (recipe.CheckCraftable())
//       if (recipe.Compose()) recipe.Consume();
#pragma once

#include "core/asset_amounts.h"
#include "data/learnt_recipe.h"
#include "data/tables.h"
#include "units/new_mark_keeper.h"
#include "units/unit_recipe_snapshot.h"
#include "units/unit_requirement.h"

#include <array>

class Unit;
class UnitRecipeTable;
class UnitReference;

class UnitRecipeReference : public InstanceReference {
public:
    std::string model;
    bool initialUnlockState = false;
    UnitReward output{{}, 0};
    std::array<UnitRequirement, 4> requirementList; // with what is selected for each
    AssetRequirement assetRequirement;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
};

class UnitRecipe : public LearntRecipe<UnitRecipe, UnitRecipeSnapshot, UnitRecipeReference, UnitRecipeTable> {
public:
    using LearntRecipe::LearntRecipe;

    std::array<UnitRequirement, 4>& requirementList() const { return reference->requirementList; }
    UnitReference* unitReference() const; // of what it makes; none without a row

    bool Contains(const Unit& unit) const; // it is selected
    // It may be selected for this requirement of the recipe.
    bool IsSelectable(const Unit& unit, const UnitRequirement& requirement) const;

    bool CheckCraftable() const;         // all is selected, and can be paid
    bool CheckCraftableView() const;     // the player could select it
    bool CheckMainCraftableView() const; // at least for the first requirement
    bool CheckReady();                   // the same as the view; each requirement then knows whether it isConsumable
    bool hasNewMark() const { return isUnlocked() && isNew() && CheckCraftableView(); }
    Unit* Compose(); // none when there is nothing to make
    void Consume();  // those who were selected go
    void Cancel();   // nobody is selected any more

    void OnCreate() override;

private:
    bool CanFill(std::size_t requirements) const;
};

class UnitRecipeTable : public ReservedDatabase<UnitRecipeTable, UnitRecipe, UnitRecipeSnapshot, UnitRecipeReference> {
    CLASS(UnitRecipeTable, Database)

    void RefreshNewMark() { newMark.Refresh(); }

private:
    NewMarkKeeper newMark{NewMarkKey::UnitRecipeUpdated, [this] {
                              return InstanceExists([](const UnitRecipe& recipe) { return recipe.hasNewMark(); });
                          }};
};
