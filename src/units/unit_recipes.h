// Recipes of the altar, where the player gives some heroes and an asset for a new hero. For each of a recipe's four
// requirements, the player selects heroes.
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
    // Each requirement also stores which heroes the player has selected for it.
    std::array<UnitRequirement, 4> requirementList;
    AssetRequirement assetRequirement;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
};

class UnitRecipe : public LearntRecipe<UnitRecipe, UnitRecipeSnapshot, UnitRecipeReference, UnitRecipeTable> {
public:
    using LearntRecipe::LearntRecipe;

    std::array<UnitRequirement, 4>& requirementList() const { return reference->requirementList; }
    UnitReference* unitReference() const; // definition of the new hero; `nullptr` if the table has none

    bool Contains(const Unit& unit) const; // the unit is selected
    // Returns whether the unit can be selected for one of the recipe's requirements.
    bool IsSelectable(const Unit& unit, const UnitRequirement& requirement) const;

    bool CheckCraftable() const;         // enough heroes are selected, and the player has the asset
    bool CheckCraftableView() const;     // the player has enough heroes to select, and the asset
    bool CheckMainCraftableView() const; // the player has enough heroes for the first requirement
    bool CheckReady();                   // like CheckCraftableView; also updates UnitRequirement::isConsumable
    bool hasNewMark() const { return isUnlocked() && isNew() && CheckCraftableView(); }
    Unit* Compose(); // creates the new hero; `nullptr` if it has no definition
    void Consume();  // takes the selected heroes and the asset from the player
    void Cancel();   // clears the selection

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
