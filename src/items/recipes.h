// What the forge does: it makes items from materials (recipes), and gives an item new random options ("redice").
//
//   if (recipe.IsComposable())
//       if (Item* made = recipe.Compose()) recipe.Consume();
//
//   if (redice.IsConsumable()) { Events::ItemRediceRequest.Ask(&item); redice.Consume(); }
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
    std::vector<AssetRequirement> requirementList, feeList; // costs in materials, and in currencies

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

    ItemReference* itemReference() const; // definition of the item that the recipe makes, or `nullptr`

    bool IsComposable() const { return reference->IsConsumable(); }
    bool CheckComposableView() const { return IsComposable(); }
    bool hasNewMark() const { return isUnlocked() && isNew() && CheckComposableView(); }
    bool CheckMainComposableView() const; // the player has enough of the first material
    Item* Compose();                      // makes the item without paying; `nullptr` if there is no itemReference()
    void Consume() { reference->Consume(); }

    // The player selects no items for a recipe, because it only costs materials and currencies. So these functions
    // accept every item, and Cancel() has no selection to clear.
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

// --- costs of new random options for an item. The `model` of a row is that of the item.

class ItemRediceReference : public ForgeReference {};

class ItemRedice : public ReservedInstance<ItemRediceSnapshot, ItemRediceReference, ItemRediceTable> {
public:
    using ReservedInstance::ReservedInstance;

    bool IsConsumable() const { return reference->IsConsumable(); }
    bool CheckComposableView() const { return IsConsumable(); }
    // Pays for new options. Call it after "ItemRediceRequest": if the item refused that request, nothing is paid.
    void Consume()
    {
        if (!std::exchange(wasRefused, false)) reference->Consume();
    }

    bool wasRefused = false; // the item refused the last "ItemRediceRequest", because it is in an equipment deck
};

class ItemRediceTable : public ReservedDatabase<ItemRediceTable, ItemRedice, ItemRediceSnapshot, ItemRediceReference> {
    CLASS(ItemRediceTable, Database)
};
