// The window of the player's structures, which fight together with the heroes: the core, and the turrets on the wall.
// Here the player builds turrets, places them and levels up all structures. Changes count from the next battle on.
#pragma once

#include "screens/units/ui_structure_detail.h"
#include "screens/units/unit_slot_list.h"
#include "ui/ui_division.h"

#include <vector>

class UIFortressWindow;

class UIFortressWindow_List_UICoreDetail : public ListEntry<UICoreDetail, UIFortressWindow> {
    CLASS(UIFortressWindow_List_UICoreDetail, Behaviour)
};
class UIFortressWindow_List_UITurretDetail : public ListEntry<UITurretDetail, UIFortressWindow> {
    CLASS(UIFortressWindow_List_UITurretDetail, Behaviour)
};

class UIFortressWindow : public UIWindow {
    CLASS(UIFortressWindow, UIWindow)
    FIELDS_OF(Super, fortressPowerLabel, coreDeckSlot, coreListGrid, turretDeckSlot, turretListGrid, help)
    HANDLERS(OnClick_Turret_Deck_Slot, OnClick_Turret_Deck_Slot_UnsetButton)

    Ref<Label> fortressPowerLabel; // the battle score of the turrets on the wall
    std::vector<Ref<SceneObject>> coreDeckSlot;
    Ref<Grid> coreListGrid;
    std::vector<Ref<SceneObject>> turretDeckSlot; // with the animator states "Shake" and "Idle"
    Ref<Grid> turretListGrid;
    Ref<SceneObject> help; // visible while there is a free slot on the wall

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

    // --- handlers for taps
    void OnClick_List_LevelUpButton(Unit& unit);
    void OnClick_Turret_List_Item_SetButton(Unit& unit);
    void OnClick_Turret_List_Item_FrameButton(Unit& unit);
    void OnClick_Turret_Deck_Slot();
    void OnClick_Turret_Deck_Slot_UnsetButton();

private:
    void Refresh();
    int TappedSlot() const; // index of the turret slot with the tapped button, or -1

    UnitSlotList<UICoreIcon, UIFortressWindow_List_UICoreDetail> cores;
    UnitSlotList<UITurretIcon, UIFortressWindow_List_UITurretDetail> turrets;
};
