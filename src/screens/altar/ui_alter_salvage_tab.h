// The altar's second tab: heroes give back what they have cost. It offers nobody who is locked or stands in a line-up,
// keeps the last defender, shows what comes back, and asks before anyone goes.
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

    std::vector<Ref<SceneObject>>
        slotObjects; // the places, each with a "Frame" for an icon, its "Lock", and "Video" to open it
    std::vector<AssetCounterUI> refundUI; // what comes back
    Ref<SceneObject> refundTitle;         // shown with them
    Ref<SceneObject> refundHint;          // shown while nobody is chosen
    Ref<Button> salvageButton;
    Ref<Filter> rosterFilter;
    Ref<Label> rosterSortButtonLabel;
    Ref<Grid> rosterIconGrid;
    Ref<SceneObject> emptyHint; // shown while there is nobody to choose from

    void OnEnableSubRoutine() override;
    void OnUpdate() override;

    bool IsSelected(const Unit& unit) const;

    // --- what is tapped
    void OnClick_RosterUnitIcon(Unit& unit);
    void OnClick_Slot();
    void OnClick_RosterSortButton();
    void OnClick_SalvageButton();
    void OnClick_CancelButton();

private:
    void BuildRoster();
    void SortRoster();
    void ShowFilteredRoster();
    void ShowSelection();
    std::vector<Unit*> Selection() const; // who is still there
    void Salvage();

    int places = 0;                  // that are open
    std::vector<Ref<Unit>> selected; // in the order in which they were chosen
    UnitSortMethod rosterSortMethod = UnitSortMethod::Default;
    IconList<UIAlterSalvageTab_List_UIUnitIcon> roster;
};
