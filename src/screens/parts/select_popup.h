// Popups in which the player selects heroes or items for a recipe. The screen that opens a popup is its agent: it
// decides what can be selected, and is refreshed when the player confirms. Cancelling restores the previous selection.
//
//   class UIAlterCraftTab : public UIModule, public IUnitSelectAgent { … };
//
//   if (auto* popup = UI::Open<UIUnitSelectPopup>("Popups")) popup->Initialize(this, requirement);
#pragma once

#include "items/item_requirement.h"
#include "screens/parts/icon_list.h"
#include "screens/parts/sort_buttons.h"
#include "screens/parts/ui_item_icon.h"
#include "screens/parts/ui_unit_icon.h"
#include "units/unit_requirement.h"

#include <vector>

template <class Thing, class Requirement>
class ISelectAgent {
public:
    virtual ~ISelectAgent() = default;
    virtual bool Contains(const Thing& thing) const = 0; // returns whether the thing is selected
    virtual bool IsSelectable(const Thing& thing, const Requirement& requirement) const = 0;
    virtual void Refresh() = 0; // runs when the player has confirmed the selection
};
using IUnitSelectAgent = ISelectAgent<Unit, UnitRequirement>;
using IItemSelectAgent = ISelectAgent<Item, ItemRequirement>;

template <class Entry, class Requirement, class SortButton>
class UISelectPopup : public UIPopup {
public:
    using Thing = typename Entry::Icon::Thing;
    using Agent = ISelectAgent<Thing, Requirement>;
    FIELDS_OF(UIPopup, grid, countLabel, heldBackLabel, sortButton, emptyNotice)

    Ref<Grid> grid;
    Ref<Label> countLabel;    // selected and required number, such as "1/2"
    Ref<Label> heldBackLabel; // number of things that are missing here because they are locked or in use

    Ref<SortButton> sortButton;
    Ref<SceneObject> emptyNotice; // visible if nothing can be selected

    // Shows what the player can select to meet a recipe's requirement, `filled`. The requirement must outlive the
    // popup; `openedBy` need not.
    void Initialize(Ref<Agent> openedBy, Requirement& filled);

    void Sort();
    void OnClick_ListThing(Thing& thing);
    void OnClick_Confirm();
    void OnClick_Cancel();

protected:
    virtual std::vector<Thing*> FindAll() const = 0;

private:
    void ShowChoice();

    IconList<Entry> list;
    Ref<Agent> agent;
    Requirement* requirement = nullptr;
    std::vector<Ref<Thing>> before; // the selection at the time when the popup opened
};

class UIUnitSelectPopup_List_UIUnitIcon : public ListEntry<UIUnitIcon, class UIUnitSelectPopup> {
    CLASS(UIUnitSelectPopup_List_UIUnitIcon, Behaviour)
    void OnClick() override;
};
class UIItemSelectPopup_List_UIItemIcon : public ListEntry<UIItemIcon, class UIItemSelectPopup> {
    CLASS(UIItemSelectPopup_List_UIItemIcon, Behaviour)
    void OnClick() override;
};
using UnitSelectPopup = UISelectPopup<UIUnitSelectPopup_List_UIUnitIcon, UnitRequirement, UIRosterSortButton>;
using ItemSelectPopup = UISelectPopup<UIItemSelectPopup_List_UIItemIcon, ItemRequirement, UIItemSortButton>;

class UIUnitSelectPopup : public UnitSelectPopup {
    CLASS(UIUnitSelectPopup, UnitSelectPopup)
    HANDLERS(Sort, OnClick_Confirm, OnClick_Cancel)

protected:
    std::vector<Unit*> FindAll() const override;
};

// Nothing opens this popup yet.
class UIItemSelectPopup : public ItemSelectPopup {
    CLASS(UIItemSelectPopup, ItemSelectPopup)
    HANDLERS(Sort, OnClick_Confirm, OnClick_Cancel)

protected:
    std::vector<Item*> FindAll() const override;
};
