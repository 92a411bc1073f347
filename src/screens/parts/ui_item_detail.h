// All that can be told of an item: one that the player has (UIItemDetail), or one that he could get, with all that it
// might be able to do (UIItemReferenceDetail).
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

// One thing that an item does, with its value.
class UIItemReferenceDetail_OptionData : public UIInstance {
    CLASS(UIItemReferenceDetail_OptionData, UIInstance)
    FIELDS_OF(Super, label, value)

    Ref<Label> label, value;

    void Initialize(const std::string& effectModel) override;
    void Initialize(const UnitEffectReference& effect, const std::string& valueText);

    // Fills a grid anew: a row for each property that these effects change, from the least to the greatest of its
    // values. Answers how many rows of the grid that takes.
    static int FillGrid(Grid* grid, const std::vector<std::string>& effectModels);
};

class UIItemSheet : public UIInstance {
    CLASS(UIItemSheet, UIInstance)
    FIELDS_OF(Super, frame, icon, star, category, nameLabel, rarityLabel, mainLabel, noOption)

    Ref<Sprite> frame, icon, star;
    Ref<Sprite> category; // the sign of its kind
    Ref<Label> nameLabel, rarityLabel;
    Ref<Label> mainLabel;      // the most important thing that it does
    Ref<SceneObject> noOption; // shown where it does no more than that

protected:
    void ShowHead(const ItemReference& item, int stars, const UnitEffectReference* main);
    // All else that it does: what is its own, and the others in the order of their properties.
    void ShowOptions(Grid* grid, const Item& item);
};

class UIItemDetail : public UIItemSheet {
    CLASS(UIItemDetail, UIItemSheet)
    FIELDS_OF(Super, option)

    Ref<Item> item;
    Ref<Grid> option;

    // An unknown item changes nothing.
    void Initialize(const std::string& SID) override;
    void Refresh();
};

class UIItemReferenceDetail : public UIItemSheet {
    CLASS(UIItemReferenceDetail, UIItemSheet)
    FIELDS_OF(Super, mainOption, uniqueOption, subOptionLabel, subOptionButton)
    HANDLERS(OpenSubOptionList, CloseSubOptionList)

    const ItemReference* reference = nullptr;
    Ref<Grid> mainOption, uniqueOption; // one of each will be its own; the second stands below the first
    Ref<Label> subOptionLabel;          // how many come besides
    Ref<SceneObject> subOptionButton;   // opens the list of those

    // By its model; an unknown one changes nothing.
    void Initialize(const std::string& MID) override;
    void Refresh();
    void OpenSubOptionList();
    void CloseSubOptionList();
};

// An item of the player's, with all that it might do after another draw.
class UIItemRediceDetail : public UIItemReferenceDetail {
    CLASS(UIItemRediceDetail, UIItemReferenceDetail)
    FIELDS_OF(Super, currentOption)

    Ref<Grid> currentOption; // what it does now

    void Initialize(const std::string& SID) override;
};

// What else an item may be able to do.
class UIItemSubOptionListPopup : public UIPopup {
    CLASS(UIItemSubOptionListPopup, UIPopup)
    FIELDS_OF(Super, grid)

    Ref<Grid> grid;

    // Without any it closes.
    void Initialize(const std::vector<std::string>& effectModels);
};
