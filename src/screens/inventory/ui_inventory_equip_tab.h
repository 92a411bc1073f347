// The inventory's tab for equipment. All heroes share one set of equipment: its bonuses apply to every hero in battle.
//
// The player can choose first an item and then a slot, or first a slot and then an item. Meanwhile, the first choice is
// kept in `itemBuffer` of `deck`, or in `slotBuffer` of `list`.
//
// The tab has three parts: the slots, the list of all items, and the panel of one item. To change an item, they send a
// request on the event bus, and update once the change is reported. Only the list salvages several items directly.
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
    // Cancels a choice that isn't complete: an item without a slot, or a slot without an item.
    void ResetBuffer();
};

// The base class of the tab's three parts.
class UIInventoryEquipTab_Module : public UIObject {
    CLASS(UIInventoryEquipTab_Module, UIObject)
    UIInventoryEquipTab* tab() const { return object().GetAbove<UIInventoryEquipTab>(); }
};
