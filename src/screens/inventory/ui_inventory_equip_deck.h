// The slots for the heroes' equipment. Each slot takes items of one category.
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

// A slot, whether or not it holds an item.
class UIInventoryEquipTab_Slot_Placeholder : public Behaviour {
    CLASS(UIInventoryEquipTab_Slot_Placeholder, Behaviour)
    FIELDS_OF(Super, index, animator, plusMark, slotTypeIcon)

    int index = 0;
    Ref<Animator> animator;    // plays "Shake" while the slot waits for an item, otherwise "Idle"
    Ref<SceneObject> plusMark; // shown while the slot is empty
    Ref<Sprite> slotTypeIcon;

    FactionEquipControlDeckSlot* control() const;
    ItemCategory category() const;
    UIItemIcon* icon() const; // `nullptr` until the slot first holds an item
    void Refresh();
    void SetShaking(bool value);
};

class UIInventoryEquipTab_Deck : public UIInventoryEquipTab_Module {
    CLASS(UIInventoryEquipTab_Deck, UIInventoryEquipTab_Module)
    FIELDS_OF(Super, battleScoreLabel, battleScoreSpacing)
    HANDLERS(OnClick_EmptySlot)

    Ref<Label> battleScoreLabel; // battle score of the player's scenario deck with this equipment
    int battleScoreSpacing = 6;  // number of spaces before the score, which leave room for an icon
    Ref<Item> itemBuffer;        // an item that the player wants to equip, until they tap a slot for it

    FactionEquipControlDeck* control() const; // the equipment deck in use
    void Refresh();
    void SetItemBuffer(Item* item);
    void SetSelectionState(const Item* item);

    // Equips the item if only one slot takes its category. Otherwise asks the player to tap one of those slots.
    void Wear(Item& item);

    void OnClick_EmptySlot();
    void OnClick_SlotItem(UIInventoryEquipTab_Slot_UIItemIcon& slotIcon);

    // Equips the item in this slot. Returns false, and plays a notice, if the slot takes another category. Also returns
    // false if the slot is still locked: then the player is first asked to unlock it.
    bool Equip(Item& item, int slotIndex);

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }

private:
    std::vector<UIInventoryEquipTab_Slot_Placeholder*> placeholders() const;
    void EquipPickedItem(int slotIndex);
};
