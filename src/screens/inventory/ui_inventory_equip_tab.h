// What the heroes wear, and all items that the player has. Heroes share their equipment: whoever fights has all of it.
//
// An item gets its place in two ways: choose the item and then its place, which invites by shaking, or choose the place
// and then one of the items that fit there.
//
// The three parts only ask, by events of the bus; items and sides answer, and the parts follow their answers.
#pragma once

#include "core/item_enums.h"
#include "items/item.h"
#include "platform/animator.h"
#include "platform/widgets/label.h"
#include "platform/widgets/toggle.h"
#include "screens/parts/icon_list.h"
#include "screens/parts/ui_item_icon.h"
#include "ui/ui_division.h"
#include "ui/widgets/filter.h"

#include <vector>

class FactionEquipControlDeck;
class FactionEquipControlDeckSlot;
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

class UIInventoryEquipTab_Module : public UIObject {
    CLASS(UIInventoryEquipTab_Module, UIObject)
    UIInventoryEquipTab* tab() const { return object().GetAbove<UIInventoryEquipTab>(); }
};

// --- what is worn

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

// --- what there is

class UIInventoryEquipTab_List_UIItemIcon : public ListEntry<UIItemIcon, UIInventoryEquipTab_List> {
    CLASS(UIInventoryEquipTab_List_UIItemIcon, Behaviour)

    bool isChecked() const;
    void Refresh() override;
    void OnClick() override;
};

class UIInventoryEquipTab_List : public UIInventoryEquipTab_Module {
    CLASS(UIInventoryEquipTab_List, UIInventoryEquipTab_Module)
    FIELDS_OF(Super, itemIconGrid, emptyNotice, sortButtonLabel, filter, multiSelectButton, rarityButtons, salvageLabel)
    HANDLERS(OnClick_FilterItemsButton, OnClick_SortItemsButton, OnChange_MultiSelectButton,
             OnClick_SelectAllOfRarityButton, OnClick_LockSelectedItemsButton, OnClick_SalvageSelectedItemsButton)

    Ref<Grid> itemIconGrid;
    Ref<SceneObject> emptyNotice; // shown while the player has no items
    Ref<Label> sortButtonLabel;
    Ref<Filter> filter;
    Ref<Toggle> multiSelectButton; // while it is on, taps tick items
    // Each named by its rarity, with a "Check" that shows while all of them are ticked.
    std::vector<Ref<SceneObject>> rarityButtons;
    Ref<Label> salvageLabel; // says how many would go
    int slotBuffer = -1;     // the place that waits for an item

    void SetSlotBuffer(int slotIndex) { slotBuffer = slotIndex; }
    void SetFilter(ItemCategory category);
    void SetSelectionState(const Item* item);

    void OnClick_ListItem(UIInventoryEquipTab_List_UIItemIcon& icon);
    void OnClick_FilterItemsButton();
    void OnClick_SortItemsButton();
    void OnChange_MultiSelectButton();
    // The button's name is the rarity's. A second tap unticks them.
    void OnClick_SelectAllOfRarityButton();
    // Unlocks them when all are locked.
    void OnClick_LockSelectedItemsButton();
    // Asks first, and leaves out what is worn or locked.
    void OnClick_SalvageSelectedItemsButton();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override { icons.MarkAsRead(); }

private:
    void SortItemsByMethod();
    void ShowFiltered();
    void RefreshListItem(const Item& item);
    void RemoveListItem(const Item& item);
    void OnIconsRemoved();
    std::vector<Item*> checkedItems() const;
    std::vector<Item*> salvageableItems() const; // of those that are ticked
    // What can be seen of a rarity.
    std::vector<UIInventoryEquipTab_List_UIItemIcon*> shownOf(const std::string& rarity) const;
    void ShowTicks();
    void SalvageSelectedItems();

    IconList<UIInventoryEquipTab_List_UIItemIcon> icons;
};

// --- the one that was tapped

class UIInventoryEquipTab_Detail : public UIInventoryEquipTab_Module {
    CLASS(UIInventoryEquipTab_Detail, UIInventoryEquipTab_Module)
    FIELDS_OF(Super, lockButton, detailFrame, deckButtonGrid, listButtonGrid, salvageButton)
    HANDLERS(OnClick_CloseButton, OnClick_LockButton, OnClick_SalvageButton, OnClick_EquipButton, OnClick_UnequipButton)

    Ref<Item> item; // the object shows while there is one
    Ref<Toggle> lockButton;
    Ref<SceneObject> detailFrame;
    Ref<SceneObject> deckButtonGrid, listButtonGrid; // the buttons for what is worn, and for what isn't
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
