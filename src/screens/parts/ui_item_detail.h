// Panels with the details of an item. UIItemDetail shows an item that the player has, with its options.
// UIItemReferenceDetail shows an item of the item table, with all options that it could get.
//
//   if (auto* detail = UI::AddInstance<UIItemDetail>(*frame)) detail->Initialize(item.SID());
//   if (auto* detail = UI::AddInstance<UIItemReferenceDetail>(*frame)) detail->Initialize(recipe.output().model);
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class Item;
class ItemReference;
class UnitEffectReference;

// A row with one option of an item: the name of the changed property and the value.
class UIItemReferenceDetail_OptionData : public UIInstance {
    CLASS(UIItemReferenceDetail_OptionData, UIInstance)
    FIELDS_OF(Super, label, value)

    Ref<Label> label, value;

    void Initialize(const std::string& effectModel) override;
    void Initialize(const UnitEffectReference& effect, const std::string& valueText);

    // Fills a grid with new rows, one for each property that these effects change. A row shows the range of possible
    // values. Returns the height of the filled grid, in cells.
    static int FillGrid(Grid* grid, const std::vector<std::string>& effectModels);
};

// The base class of the panels in this file.
class UIItemSheet : public UIInstance {
    CLASS(UIItemSheet, UIInstance)
    FIELDS_OF(Super, frame, icon, star, category, nameLabel, rarityLabel, mainLabel, noOption)

    Ref<Sprite> frame, icon, star;
    Ref<Sprite> category; // the symbol of the item's category
    Ref<Label> nameLabel, rarityLabel;
    Ref<Label> mainLabel;      // the main option
    Ref<SceneObject> noOption; // visible if the item has only its main option

protected:
    void ShowHead(const ItemReference& item, int stars, const UnitEffectReference* main);
    // Shows all options except the main one: first the unique option, then the others, sorted by property.
    void ShowOptions(Grid* grid, const Item& item);
};

class UIItemDetail : public UIItemSheet {
    CLASS(UIItemDetail, UIItemSheet)
    FIELDS_OF(Super, option)

    Ref<Item> item;
    Ref<Grid> option;

    // If the item doesn't exist, the panel doesn't change.
    void Initialize(const std::string& SID) override;
    void Refresh();
};

class UIItemReferenceDetail : public UIItemSheet {
    CLASS(UIItemReferenceDetail, UIItemSheet)
    FIELDS_OF(Super, mainOption, uniqueOption, subOptionLabel, subOptionButton)
    HANDLERS(OpenSubOptionList)

    const ItemReference* reference = nullptr;
    Ref<Grid> mainOption, uniqueOption; // possible options; a new item gets one of each grid
    Ref<Label> subOptionLabel;          // how many sub-options a new item gets as well
    Ref<SceneObject> subOptionButton;   // opens the list of possible sub-options

    // Takes the item's model. If there is no such item, the panel doesn't change.
    void Initialize(const std::string& MID) override;
    void Refresh();
    void OpenSubOptionList();
    void CloseSubOptionList();
};

// Shows an item that the player has: its current options, and the options that it could get by reforging.
class UIItemRediceDetail : public UIItemReferenceDetail {
    CLASS(UIItemRediceDetail, UIItemReferenceDetail)
    FIELDS_OF(Super, currentOption)

    Ref<Grid> currentOption; // the options that the item has now, except the main one

    void Initialize(const std::string& SID) override;
};

// The list of sub-options that an item could get.
class UIItemSubOptionListPopup : public UIPopup {
    CLASS(UIItemSubOptionListPopup, UIPopup)
    FIELDS_OF(Super, grid)

    Ref<Grid> grid;

    // Closes the popup if the list is empty.
    void Initialize(const std::vector<std::string>& effectModels);
};
