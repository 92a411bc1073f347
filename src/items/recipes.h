// What the forge does: making an item from materials, and drawing an item's options anew.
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
    std::vector<AssetRequirement> requirementList, feeList; // those that name an asset

    std::vector<AssetRequirement> costs() const; // all of both
    bool IsConsumable() const;                   // the player has it all
    void Consume() const;                        // without asking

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

    ItemReference* itemReference() const; // of what it makes; none without a row

    bool IsComposable() const { return reference->IsConsumable(); }
    bool CheckComposableView() const { return IsComposable(); }
    bool hasNewMark() const { return isUnlocked() && isNew() && CheckComposableView(); }
    bool CheckMainComposableView() const; // there is enough of the first material
    Item* Compose();                      // none when there is nothing to make
    void Consume() { reference->Consume(); }

    // Of a choice of items. The forge takes materials alone: there is nothing to choose, and nothing to give back.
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

// --- drawing anew; the model is that of the item

class ItemRediceReference : public ForgeReference {};

class ItemRedice : public ReservedInstance<ItemRediceSnapshot, ItemRediceReference, ItemRediceTable> {
public:
    using ReservedInstance::ReservedInstance;

    bool IsConsumable() const { return reference->IsConsumable(); }
    bool CheckComposableView() const { return IsConsumable(); }
    // What was refused costs nothing.
    void Consume()
    {
        if (!std::exchange(wasRefused, false)) reference->Consume();
    }

    bool wasRefused = false; // the last request; the item says so
};

class ItemRediceTable : public ReservedDatabase<ItemRediceTable, ItemRedice, ItemRediceSnapshot, ItemRediceReference> {
    CLASS(ItemRediceTable, Database)
};
