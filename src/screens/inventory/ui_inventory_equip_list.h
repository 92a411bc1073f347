// The list of all items. A tap chooses an item. While `multiSelectButton` is on, taps tick items instead, and the
// player can lock or salvage all ticked items together.
#pragma once

#include "core/item_enums.h"
#include "engine/widgets/label.h"
#include "engine/widgets/toggle.h"
#include "items/item.h"
#include "screens/inventory/ui_inventory_equip_tab.h"
#include "screens/parts/icon_list.h"
#include "screens/parts/ui_item_icon.h"
#include "ui/widgets/filter.h"

#include <vector>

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
    Ref<SceneObject> emptyNotice; // shown while the list is empty
    Ref<Label> sortButtonLabel;
    Ref<Filter> filter;
    Ref<Toggle> multiSelectButton;
    // One button for each rarity, named after it. Its child "Check" shows while all visible items of that rarity are
    // ticked.
    std::vector<Ref<SceneObject>> rarityButtons;
    Ref<Label> salvageLabel; // says how many items would be salvaged
    int slotBuffer = -1;     // index of the slot for which the player is choosing an item, or -1

    void SetSlotBuffer(int slotIndex) { slotBuffer = slotIndex; }
    void SetFilter(ItemCategory category);
    void SetSelectionState(const Item* item);

    void OnClick_ListItem(UIInventoryEquipTab_List_UIItemIcon& icon);
    void OnClick_FilterItemsButton();
    void OnClick_SortItemsButton();
    void OnChange_MultiSelectButton();
    // Ticks all visible items of the button's rarity, or unticks them if all are ticked.
    void OnClick_SelectAllOfRarityButton();
    // Locks the ticked items, or unlocks them if all are locked.
    void OnClick_LockSelectedItemsButton();
    // Salvages the ticked items, except equipped and locked ones, if the player confirms it.
    void OnClick_SalvageSelectedItemsButton();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override { icons.MarkAsRead(); }

private:
    void SortItemsByMethod();
    void ShowFiltered();
    void RefreshListItem(const Item& item);
    void RemoveListItem(const Item& item);
    void UpdateList();
    void OnIconsChanged();
    std::vector<Item*> checkedItems() const;
    std::vector<Item*> salvageableItems() const; // the checked items that can be salvaged
    // Returns the visible entries of a rarity.
    std::vector<UIInventoryEquipTab_List_UIItemIcon*> shownOf(const std::string& rarity) const;
    void ShowTicks();
    void SalvageSelectedItems();

    IconList<UIInventoryEquipTab_List_UIItemIcon> icons;
};
