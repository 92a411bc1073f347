/*
 * Turns the SID of a recipe into the picture of what the recipe makes. Initialize() looks up the
 * recipe, and Refresh() follows its reference to the hero or item that supplies the sprites.
 */
#include "screens/parts/recipe_icons.h"

#include "core/format.h"
#include "items/item_reference.h"
#include "items/recipes.h"
#include "units/unit_figure_table.h"
#include "units/unit_recipes.h"
#include "units/unit_reference.h"

DEFINE_CLASS(UIUnitRecipeIcon)
DEFINE_CLASS(UIItemRecipeIcon)

void UIUnitRecipeIcon::Initialize(const std::string& identifier)
{
    SID = identifier;
    recipe = UnitRecipeTable::i->FindBySID(SID);
    if (recipe) Refresh();
}

void UIUnitRecipeIcon::Refresh()
{
    const UnitReference* hero = recipe ? recipe->unitReference() : nullptr;
    // Returning before the first sprite changes keeps the icon from mixing two heroes if the
    // figure is missing.
    if (!hero || !hero->figure()) return;
    SetPicture(hero->figure()->icon.atlas, hero->figure()->icon.small);
    if (star) star->sprite = FormatText(SPRITE_FORMAT_HORIZONTALSTAR, hero->star);
    Show(isCraftable, false);
    HideMarks();
}

void UIItemRecipeIcon::Initialize(const std::string& identifier)
{
    SID = identifier;
    recipe = ItemRecipeTable::i->FindBySID(SID);
    if (recipe) Refresh();
}

void UIItemRecipeIcon::Refresh()
{
    const ItemReference* item = recipe ? recipe->itemReference() : nullptr;
    if (!item) return;
    SetPicture(item->icon.atlasName, item->icon.spriteName);
    if (frame) frame->sprite = FormatText(SPRITE_FORMAT_RARITY_FRAME, item->rarity);
    // The cast puts the rarity's number into the name of the star sprite, while the frame's name
    // is formatted from the enum value itself.
    if (star) star->sprite = FormatText(SPRITE_FORMAT_VERTICALSTAR, static_cast<int>(item->rarity));
    Show(isComposable, false);
    HideMarks();
}
