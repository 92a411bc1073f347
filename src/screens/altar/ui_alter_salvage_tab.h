// The tab of the altar where the player salvages heroes: they are lost, and the player gets assets for them. The tab
// leaves out heroes that are locked or in a deck, and always keeps the player's last hero. It shows the refund, and
// asks for confirmation.
#pragma once

#include "core/unit_enums.h"
#include "screens/parts/asset_counter_ui.h"
#include "screens/parts/icon_list.h"
#include "screens/parts/ui_unit_icon.h"
#include "ui/widgets/filter.h"

#include <vector>

class UIAlterSalvageTab;

class UIAlterSalvageTab_List_UIUnitIcon : public ListEntry<UIUnitIcon, UIAlterSalvageTab> {
    CLASS(UIAlterSalvageTab_List_UIUnitIcon, Behaviour)

    void Refresh() override;
    void OnClick() override;
};

class UIAlterSalvageTab : public UIModule {
    CLASS(UIAlterSalvageTab, UIModule)
    FIELDS_OF(Super, slotObjects, refundUI, refundTitle, refundHint, salvageButton, rosterFilter, rosterSortButtonLabel,
              rosterIconGrid, emptyHint)
    HANDLERS(OnClick_Slot, ShowFilteredRoster, OnClick_RosterSortButton, OnClick_SalvageButton, OnClick_CancelButton)

    // The slots for selected heroes. The children of each are "Frame" for the hero's icon, "Lock", and "Video" with the
    // button that unlocks the slot.
    std::vector<Ref<SceneObject>> slotObjects;
    std::vector<AssetCounterUI> refundUI;
    Ref<SceneObject> refundTitle; // the heading of the refund
    Ref<SceneObject> refundHint;  // visible while no hero is selected
    Ref<Button> salvageButton;
    Ref<Filter> rosterFilter;
    Ref<Label> rosterSortButtonLabel;
    Ref<Grid> rosterIconGrid;
    Ref<SceneObject> emptyHint; // visible while the list is empty

    void OnEnableSubRoutine() override;
    void OnUpdate() override;

    bool IsSelected(const Unit& unit) const;

    // --- handlers for taps
    void OnClick_RosterUnitIcon(Unit& unit);
    void OnClick_Slot();
    void OnClick_RosterSortButton();
    void OnClick_SalvageButton();
    void OnClick_CancelButton();

private:
    void SortRoster();
    void ShowFilteredRoster();
    void ShowSelection();
    std::vector<Unit*> Selection() const; // the selected heroes that still exist
    void Salvage();

    int slotCount = 0;               // number of unlocked slots
    std::vector<Ref<Unit>> selected; // in the order in which the player selected them
    UnitSortMethod rosterSortMethod = UnitSortMethod::Default;
    IconList<UIAlterSalvageTab_List_UIUnitIcon> roster;
};
