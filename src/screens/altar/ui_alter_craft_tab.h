// The altar's first tab: choose a recipe, give the heroes that it asks for, and another one comes. Those who are given
// are gone, so it asks before.
#pragma once

#include "screens/altar/hero_preview.h"
#include "screens/parts/recipe_icons.h"
#include "screens/parts/select_popup.h"
#include "ui/widgets/filter.h"

#include <vector>

class UIAlterCraftTab;
class UnitRecipe;

class UIAlterCraftTab_List_UIUnitRecipeIcon : public ListEntry<UIUnitRecipeIcon, UIAlterCraftTab> {
    CLASS(UIAlterCraftTab_List_UIUnitRecipeIcon, Behaviour)

    void Refresh() override;
    void OnClick() override;
};

class UIAlterCraftTab : public UIModule, public IUnitSelectAgent {
    CLASS(UIAlterCraftTab, UIModule)
    FIELDS_OF(Super, preview, slotFrames, assetFrames, slotGrid, emptySlots, craftButton, recipeFilter, recipeIconGrid)
    HANDLERS(ShowFilteredRecipes, OnClick_IngredientSlot, OnClick_CraftButton, OnClick_CancelButton)

    // What a recipe takes at one place: a certain hero, any of so many stars, or an asset.
    struct Slot {
        FIELDS(widget, frame, add, counter, rarityFrame, forceIcon, star)

        Ref<SceneObject> widget;
        Ref<SceneObject> frame; // where the icon stands
        Ref<SceneObject> add;   // shown while somebody is missing
        Ref<Label> counter;
        Ref<Sprite> rarityFrame, forceIcon, star; // of a hero who may be anyone
    };

    Ref<HeroPreview> preview;
    std::vector<Slot> slotFrames, assetFrames;
    Ref<Grid> slotGrid;          // in which they stand
    Ref<SceneObject> emptySlots; // shown before a recipe is chosen
    Ref<Button> craftButton;
    Ref<Filter> recipeFilter;
    Ref<Grid> recipeIconGrid;

    Ref<UnitRecipe> selectedRecipe;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

    // --- for the picker
    bool Contains(const Unit& unit) const override;
    bool IsSelectable(const Unit& unit, const UnitRequirement& requirement) const override;
    void Refresh() override;

    // --- what is tapped
    void OnClick_RecipeIcon(UnitRecipe& recipe);
    void OnClick_IngredientSlot();
    void OnClick_CraftButton();
    void OnClick_CancelButton();

private:
    void Select(UnitRecipe* recipe);
    void Choose(UnitRequirement& requirement); // who fills it
    void ShowFilteredRecipes();
    void RefreshSlot(const Slot& slot, const UnitRequirement& requirement);
    void RefreshAssetSlot(const Slot& slot, const AssetRequirement& requirement);
    void Craft();

    IconList<UIAlterCraftTab_List_UIUnitRecipeIcon> recipes;
};
