// The panel of the item that the player has tapped: its values, and buttons to equip, lock and salvage it.
#pragma once

#include "engine/widgets/button.h"
#include "engine/widgets/toggle.h"
#include "items/item.h"
#include "screens/inventory/ui_inventory_equip_tab.h"

class UIInventoryEquipTab_Detail : public UIInventoryEquipTab_Module {
    CLASS(UIInventoryEquipTab_Detail, UIInventoryEquipTab_Module)
    FIELDS_OF(Super, lockButton, detailFrame, deckButtonGrid, listButtonGrid, salvageButton)
    HANDLERS(OnClick_CloseButton, OnClick_LockButton, OnClick_SalvageButton, OnClick_EquipButton, OnClick_UnequipButton)

    Ref<Item> item; // `nullptr` while the panel is hidden
    Ref<Toggle> lockButton;
    Ref<SceneObject> detailFrame;
    Ref<SceneObject> deckButtonGrid, listButtonGrid; // buttons for an equipped item, and for any other item
    Ref<Button> salvageButton;

    void Initialize(Item& item);
    void Deinitialize();
    void Refresh();

    void OnClick_CloseButton();
    void OnClick_LockButton();
    void OnClick_SalvageButton();
    void OnClick_EquipButton();
    void OnClick_UnequipButton();

    void OnStartSubRoutine() override;

private:
    bool isShown(const Item& changed) const { return item && item->SID() == changed.SID(); }
};
