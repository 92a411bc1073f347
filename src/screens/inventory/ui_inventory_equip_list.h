// All items that the player has. Taps choose one, or tick several, which are locked or taken apart together.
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
    void UpdateList();
    void OnIconsChanged();
    std::vector<Item*> checkedItems() const;
    std::vector<Item*> salvageableItems() const; // of those that are ticked
    // What can be seen of a rarity.
    std::vector<UIInventoryEquipTab_List_UIItemIcon*> shownOf(const std::string& rarity) const;
    void ShowTicks();
    void SalvageSelectedItems();

    IconList<UIInventoryEquipTab_List_UIItemIcon> icons;
};
