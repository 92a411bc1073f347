// Buttons that step through the orders of a list and say which one it has. Screens whose order the account keeps have
// plain buttons instead (saved_order.h).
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
    // A template may give it a format of its own.
    std::string GetLabelText() override
    {
        return this->labelTextFormat.empty() ? AccountExtension::ToButtonLabel(this->value())
                                             : UILoopValueButton<Method>::GetLabelText();
    }

    // What gives each thing the name by which a grid places it.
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
// The last two stand ready: the wall has few turrets, and the stores keep the order of their assets.
class UITurretSortButton : public UISortButton<UnitSortMethod> {
    CLASS(UITurretSortButton, UISortButton<UnitSortMethod>)
};
class UIAssetSortButton : public UISortButton<AssetSortMethod> {
    CLASS(UIAssetSortButton, UISortButton<AssetSortMethod>)
};
