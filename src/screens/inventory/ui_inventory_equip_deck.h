// What the heroes wear: a place for each kind of item.
#pragma once

#include "core/item_enums.h"
#include "engine/animator.h"
#include "engine/widgets/label.h"
#include "screens/inventory/ui_inventory_equip_tab.h"
#include "screens/parts/icon_list.h"
#include "screens/parts/ui_item_icon.h"

#include <vector>

class FactionEquipControlDeck;
class FactionEquipControlDeckSlot;

class UIInventoryEquipTab_Slot_UIItemIcon : public ListEntry<UIItemIcon, UIInventoryEquipTab_Deck> {
    CLASS(UIInventoryEquipTab_Slot_UIItemIcon, Behaviour)
    void OnClick() override;
};

class UIInventoryEquipTab_Slot_Placeholder : public Behaviour {
    CLASS(UIInventoryEquipTab_Slot_Placeholder, Behaviour)
    FIELDS_OF(Super, index, animator, plusMark, slotTypeIcon)

    int index = 0;
    Ref<Animator> animator;    // "Shake" while it invites a tap, else "Idle"
    Ref<SceneObject> plusMark; // shown while it is empty
    Ref<Sprite> slotTypeIcon;

    FactionEquipControlDeckSlot* control() const;
    ItemCategory category() const;
    UIItemIcon* icon() const; // none before it held anything
    void Refresh();
    void SetShaking(bool value);
};

class UIInventoryEquipTab_Deck : public UIInventoryEquipTab_Module {
    CLASS(UIInventoryEquipTab_Deck, UIInventoryEquipTab_Module)
    FIELDS_OF(Super, battleScoreLabel, battleScoreSpacing)
    HANDLERS(OnClick_EmptySlot)

    Ref<Label> battleScoreLabel; // of the line-up for the next night, with all that it wears
    int battleScoreSpacing = 6;  // blanks before the number, where its sign stands
    Ref<Item> itemBuffer;        // waits for its place

    FactionEquipControlDeck* control() const; // the deck that the player's side wears
    void Refresh();
    void SetItemBuffer(Item* item);
    void SetSelectionState(const Item* item);

    // At once where one place fits; else those that fit wait for a tap, and the item stays marked until it has its
    // place.
    void Wear(Item& item);

    void OnClick_EmptySlot();
    void OnClick_SlotItem(UIInventoryEquipTab_Slot_UIItemIcon& slotIcon);

    // Into this place of the deck; a notice when it doesn't fit there.
    bool Equip(Item& item, int slotIndex);

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }

private:
    std::vector<UIInventoryEquipTab_Slot_Placeholder*> placeholders() const;
    void EquipPickedItem(int slotIndex);
};
