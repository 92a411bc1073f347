// What a recipe makes, in the lists of the altar and of the forge: a hero or an item that the player may not have yet.
// The marks are the screens' affair: the tick is for the recipe that is open.
#pragma once

#include "screens/parts/ui_icon.h"

class ItemRecipe;
class UnitRecipe;

class UIUnitRecipeIcon : public UIIcon {
    CLASS(UIUnitRecipeIcon, UIIcon)
    FIELDS_OF(Super, isCraftable)
    using Thing = UnitRecipe;

    Ref<UnitRecipe> recipe;
    Ref<Sprite> isCraftable; // the player has all that it takes

    // A copy below `parent`; none without the template.
    static UIUnitRecipeIcon* Create(SceneObject& parent);

    UnitRecipe* thing() const { return recipe; }
    // An unknown recipe changes nothing.
    void Initialize(const std::string& SID) override;
    void Refresh();
};

class UIItemRecipeIcon : public UIIcon {
    CLASS(UIItemRecipeIcon, UIIcon)
    FIELDS_OF(Super, frame, isComposable)
    using Thing = ItemRecipe;

    Ref<ItemRecipe> recipe;
    Ref<Sprite> frame;        // in the colour of its rarity
    Ref<Sprite> isComposable; // the player has all that it takes

    static UIItemRecipeIcon* Create(SceneObject& parent);

    ItemRecipe* thing() const { return recipe; }
    void Initialize(const std::string& SID) override;
    void Refresh();
};
