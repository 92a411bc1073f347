// The tab of the altar where the player creates a hero. They select a recipe and then the heroes that it uses up. The
// tab asks for confirmation before these are lost.
#pragma once

#include "engine/widgets/toggle.h"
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
    FIELDS_OF(Super, preview, slotFrames, assetFrames, slotGrid, emptySlots, craftButton, recipeFilter,
              initialRecipeListFilterButton, recipeIconGrid, emptyNotice)
    HANDLERS(ShowFilteredRecipes, OnClick_IngredientSlot, OnClick_CraftButton, OnClick_CancelButton)

    // Shows one requirement of the recipe: heroes of a certain kind, any heroes of a force and number of stars, or an
    // asset.
    struct Slot {
        FIELDS(widget, frame, add, counter, rarityFrame, forceIcon, star)

        Ref<SceneObject> widget; // the whole slot
        Ref<SceneObject> frame;  // contains the icon of the hero or asset
        Ref<SceneObject> add;    // visible until enough heroes are selected
        Ref<Label> counter;
        Ref<Sprite> rarityFrame, forceIcon, star; // visible instead of an icon if any hero will do
    };

    Ref<HeroPreview> preview;
    std::vector<Slot> slotFrames, assetFrames;
    Ref<Grid> slotGrid;          // contains all slots
    Ref<SceneObject> emptySlots; // visible while no recipe is selected
    Ref<Button> craftButton;
    Ref<Filter> recipeFilter;
    Ref<Toggle> initialRecipeListFilterButton; // the force that the list shows first if nothing is new
    Ref<Grid> recipeIconGrid;
    Ref<SceneObject> emptyNotice; // visible while the list shows no recipe

    Ref<UnitRecipe> selectedRecipe;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

    // --- for the popup in which the player selects the heroes
    bool Contains(const Unit& unit) const override;
    bool IsSelectable(const Unit& unit, const UnitRequirement& requirement) const override;
    void Refresh() override;

    // --- handlers for taps
    void OnClick_RecipeIcon(UnitRecipe& recipe);
    void OnClick_IngredientSlot();
    void OnClick_CraftButton();
    void OnClick_CancelButton();

private:
    Toggle* FindFirstFilterButton() const; // prefers a force with a new recipe, to which the red dot led the player
    void Select(UnitRecipe* recipe);
    void OpenSelection(UnitRequirement& requirement); // opens the popup to select heroes for this requirement
    void ShowFilteredRecipes();
    void RefreshSlot(const Slot& slot, const UnitRequirement& requirement);
    void RefreshAssetSlot(const Slot& slot, const AssetRequirement& requirement);
    void Craft();

    IconList<UIAlterCraftTab_List_UIUnitRecipeIcon> recipes;
};
