// All fighters that the player owns, filtered by force and sorted. A tapped one opens his page; the line-up, which
// shows the same roster below its posts, does something else with him.
#pragma once

#include "core/unit_enums.h"
#include "data/trigger.h"
#include "platform/widgets/arrange.h"
#include "platform/widgets/label.h"
#include "platform/widgets/toggle.h"
#include "screens/parts/ui_unit_icon.h"
#include "ui/menu_data.h"
#include "ui/sortable_item.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class Deck;
class Unit;

class UIRosterWindow : public UIWindow, public ITriggerEventListener {
    CLASS(UIRosterWindow, UIWindow)
    FIELDS_OF(Super, unitWindowMenuData, rosterFilterButtonList, rosterSortButtonLabel, rosterGrid)
    HANDLERS(OnClick_RosterFilterButton, OnClick_RosterSortButton, OnClick_RosterLevelUpButton)

    Ref<MenuData> unitWindowMenuData;
    std::vector<Ref<Toggle>> rosterFilterButtonList; // each named as a force
    Ref<Label> rosterSortButtonLabel;
    Ref<Grid> rosterGrid;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

    virtual void OnClick_RosterUnitIcon(Unit* unit);
    void OnClick_RosterFilterButton();
    void OnClick_RosterSortButton();
    void OnClick_RosterLevelUpButton();

protected:
    virtual const Deck* checkedDeck() const { return nullptr; } // whose units carry a check
    void BuildRoster();
    void RefreshIconList();
    void OpenUnitWindow(const Unit& unit, Deck* deck);

    std::vector<Ref<class UIDeckWindow_List_UIUnitIcon>> unitIconList;

private:
    void RefreshIconListFilter();
    void RefreshIconListSortMethod();
    void ShowFilteredIcons();
    void RefreshListUnit(const Unit& unit);

    UnitForceName workingUnitForceFilter = UnitForceName::All;
};

// A unit of the roster.
class UIDeckWindow_List_UIUnitIcon : public Behaviour, public IUISortableItem {
    CLASS(UIDeckWindow_List_UIUnitIcon, Behaviour)

    UIUnitIcon* icon() const { return object().Get<UIUnitIcon>(); }
    void Initialize(const std::string& SID, const Deck* deck);
    void Refresh(const Deck* deck);
    void SetSelect(bool value);

    SceneObject& sortedObject() override { return object(); }
    std::string GetSortingName(int sortKey) const override;
    void OnClick() override;
};
