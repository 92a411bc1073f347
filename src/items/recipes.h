// What the forge does: it makes items from materials (recipes), and draws new options for an item ("redice").
//
//   if (recipe.IsComposable())
//       if (Item* made = recipe.Compose()) recipe.Consume();
//
//   if (redice.IsConsumable()) { …report "ItemRediceRequest"…; redice.Consume(); }
#pragma once

#include "core/asset_amounts.h"
#include "data/learnt_recipe.h"
#include "data/tables.h"
#include "items/item_recipe_snapshot.h"
#include "items/item_redice_snapshot.h"
#include "units/new_mark_keeper.h"

#include <cstdint>
#include <vector>

class Item;
class ItemRequirement;
class ItemRecipeTable;
class ItemReference;
class ItemRediceTable;

class ForgeReference : public InstanceReference {
public:
    std::string model;
    std::vector<AssetRequirement> requirementList, feeList; // the assets that the row names

    std::vector<AssetRequirement> costs() const; // both lists together
    bool IsConsumable() const;                   // the player can pay all costs
    void Consume() const;                        // pays without checking

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
};

// --- recipes

class ItemRecipeReference : public ForgeReference {
public:
    bool initialUnlockState = false;
    ItemReward output{{}, 0};
    void SubInitializeData(const InstanceScheme& row) override;
};

class ItemRecipe : public LearntRecipe<ItemRecipe, ItemRecipeSnapshot, ItemRecipeReference, ItemRecipeTable> {
public:
    using LearntRecipe::LearntRecipe;

    ItemReference* itemReference() const; // definition of the item that it makes, or `nullptr`

    bool IsComposable() const { return reference->IsConsumable(); }
    bool CheckComposableView() const { return IsComposable(); }
    bool hasNewMark() const { return isUnlocked() && isNew() && CheckComposableView(); }
    bool CheckMainComposableView() const; // the player has enough of the first material
    Item* Compose();                      // makes the item without paying; `nullptr` if it doesn't exist
    void Consume() { reference->Consume(); }

    // The altar's recipes use up heroes that the player chooses. These functions would do the same for items, but the
    // forge uses up only materials: there is nothing to choose or to give back.
    bool Contains(const Item&) const { return true; }
    bool IsSelectable(const Item&, const ItemRequirement&) const { return true; }
    void Cancel() {}

    void OnCreate() override;
};

class ItemRecipeTable : public ReservedDatabase<ItemRecipeTable, ItemRecipe, ItemRecipeSnapshot, ItemRecipeReference> {
    CLASS(ItemRecipeTable, Database)

    void RefreshNewMark() { newMark.Refresh(); }

private:
    NewMarkKeeper newMark{NewMarkKey::ItemRecipeUpdated, [this] {
                              return InstanceExists([](const ItemRecipe& recipe) { return recipe.hasNewMark(); });
                          }};
};

// --- drawing new options. Each row has the model of its item.

class ItemRediceReference : public ForgeReference {};

class ItemRedice : public ReservedInstance<ItemRediceSnapshot, ItemRediceReference, ItemRediceTable> {
public:
    using ReservedInstance::ReservedInstance;

    bool IsConsumable() const { return reference->IsConsumable(); }
    bool CheckComposableView() const { return IsConsumable(); }
    // Pays, unless the item refused the last request.
    void Consume()
    {
        if (!std::exchange(wasRefused, false)) reference->Consume();
    }

    bool wasRefused = false; // the item refused the last request, because somebody wears it
};

class ItemRediceTable : public ReservedDatabase<ItemRediceTable, ItemRedice, ItemRediceSnapshot, ItemRediceReference> {
    CLASS(ItemRediceTable, Database)
};
