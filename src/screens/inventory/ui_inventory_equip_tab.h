// The inventory's tab for equipment. All heroes share one set: each bonus counts for everybody who fights.
//
// The player can first choose an item and then a slot, or first a slot and then an item for it. What was chosen first
// waits in a buffer: `itemBuffer` of the slots, or `slotBuffer` of the list.
//
// The tab has three parts: the slots, the list of all items, and the panel of one item. They change nothing themselves,
// but send requests on the event bus, and update when the change is reported.
#pragma once

#include "ui/ui_division.h"

class Item;
class UIInventoryEquipTab_Deck;
class UIInventoryEquipTab_List;
class UIInventoryEquipTab_Detail;

class UIInventoryEquipTab : public UIModule {
    CLASS(UIInventoryEquipTab, UIModule)
    FIELDS_OF(Super, deck, list, detail)

    Ref<UIInventoryEquipTab_Deck> deck;
    Ref<UIInventoryEquipTab_List> list;
    Ref<UIInventoryEquipTab_Detail> detail;

    // Marks the item in the slots and in the list. `nullptr` removes all marks.
    void SetSelectionState(const Item* item);
    // Forgets an item that waits for a slot, or a slot that waits for an item.
    void ResetBuffer();
};

// The base class of the tab's three parts.
class UIInventoryEquipTab_Module : public UIObject {
    CLASS(UIInventoryEquipTab_Module, UIObject)
    UIInventoryEquipTab* tab() const { return object().GetAbove<UIInventoryEquipTab>(); }
};
