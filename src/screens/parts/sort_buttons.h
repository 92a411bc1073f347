// Buttons that step through the sort methods of a list and show the current one. If the account saves a list's sort
// method, the list has a plain button and a SavedOrder instead.
//
//   <Use template="Button" …><UIItemSortButton context="OnClick" label="Label" onChangeValue="UIList.Sort"/></Use>
//
//   list.Sort(sortButton->Names());
#pragma once

#include "account/sort_keys.h"
#include "ui/widgets/loop_value_button.h"

template <class Method>
class UISortButton : public UILoopValueButton<Method> {
public:
    UISortButton() { this->labelTextFormat.clear(); }

    std::vector<Method> GetValueArray() override { return EnumValues<Method>(); }
    Method GetDefaultValue() override { return Method::Default; }
    // Returns the translated name of the sort method, unless the template sets a labelTextFormat.
    std::string GetLabelText() override
    {
        return this->labelTextFormat.empty() ? AccountExtension::ToButtonLabel(this->value())
                                             : UILoopValueButton<Method>::GetLabelText();
    }

    // Returns a function that returns the sort key of a thing, for IconList::Sort.
    auto Names() const
    {
        return [method = this->value()](const auto& thing) { return AccountExtension::ToSortingName(thing, method); };
    }
};

class UIRosterSortButton : public UISortButton<UnitSortMethod> {
    CLASS(UIRosterSortButton, UISortButton<UnitSortMethod>)
};
class UIItemSortButton : public UISortButton<ItemSortMethod> {
    CLASS(UIItemSortButton, UISortButton<ItemSortMethod>)
};
// No template uses the next two classes yet.
class UITurretSortButton : public UISortButton<UnitSortMethod> {
    CLASS(UITurretSortButton, UISortButton<UnitSortMethod>)
};
class UIAssetSortButton : public UISortButton<AssetSortMethod> {
    CLASS(UIAssetSortButton, UISortButton<AssetSortMethod>)
};
