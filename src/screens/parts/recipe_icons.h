// Icons of recipes, for the lists of the altar and the forge. They show the hero or item that the recipe makes.
// Refresh() hides all marks; the entries of the lists show them again where needed.
#pragma once

#include "screens/parts/ui_icon.h"

class ItemRecipe;
class UnitRecipe;

class UIUnitRecipeIcon : public UIIcon {
    CLASS(UIUnitRecipeIcon, UIIcon)
    FIELDS_OF(Super, isCraftable)
    using Thing = UnitRecipe;

    Ref<UnitRecipe> recipe;
    Ref<Sprite> isCraftable; // mark: the player has everything that the recipe needs

    UnitRecipe* thing() const { return recipe; }
    // If the recipe doesn't exist, the icon keeps its picture.
    void Initialize(const std::string& SID) override;
    void Refresh();
};

class UIItemRecipeIcon : public UIIcon {
    CLASS(UIItemRecipeIcon, UIIcon)
    FIELDS_OF(Super, frame, isComposable)
    using Thing = ItemRecipe;

    Ref<ItemRecipe> recipe;
    Ref<Sprite> frame;        // has the colour of the item's rarity
    Ref<Sprite> isComposable; // mark: the player has everything that the recipe needs

    ItemRecipe* thing() const { return recipe; }
    void Initialize(const std::string& SID) override;
    void Refresh();
};
