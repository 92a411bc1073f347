// What the heroes wear, and all items that the player has. Heroes share their equipment: whoever fights has all of it.
//
// An item gets its place in two ways: choose the item and then its place, which invites by shaking, or choose the place
// and then one of the items that fit there.
//
// The three parts only ask, by events of the bus; items and sides answer, and the parts follow their answers.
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

    // Marks the item wherever it shows; none takes all marks away.
    void SetSelectionState(const Item* item);
    // Forgets an item that waits for its place, and a place that waits for its item.
    void ResetBuffer();
};

// What the three parts have in common.
class UIInventoryEquipTab_Module : public UIObject {
    CLASS(UIInventoryEquipTab_Module, UIObject)
    UIInventoryEquipTab* tab() const { return object().GetAbove<UIInventoryEquipTab>(); }
};
