/*
 * Passes each selection and each reset on to both the slots and the list, because either of them
 * may hold the first half of a choice.
 */
#include "screens/inventory/ui_inventory_equip_tab.h"

#include "screens/inventory/ui_inventory_equip_deck.h"
#include "screens/inventory/ui_inventory_equip_detail.h"
#include "screens/inventory/ui_inventory_equip_list.h"

DEFINE_CLASS(UIInventoryEquipTab)
DEFINE_CLASS(UIInventoryEquipTab_Module)

void UIInventoryEquipTab::SetSelectionState(const Item* item)
{
    deck->SetSelectionState(item);
    list->SetSelectionState(item);
}

void UIInventoryEquipTab::ResetBuffer()
{
    deck->SetItemBuffer(nullptr);
    list->SetSlotBuffer(-1);
}
