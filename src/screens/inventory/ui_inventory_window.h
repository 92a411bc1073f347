// The window of the inventory. Its two tabs, for equipment and for assets, are menus of their own.
#pragma once

#include "events/events.h"
#include "screens/parts/account_counters.h"
#include "ui/ui_division.h"

class UIInventoryWindow : public UIWindow {
    CLASS(UIInventoryWindow, UIWindow)
    void OnDisableSubRoutine() override;
};

// Shows how many items the player has, and how many fit into the inventory.
class UIInventoryEquipSizeCounter : public UIStorageSizeCounter {
    CLASS(UIInventoryEquipSizeCounter, UIStorageSizeCounter)

    // Red while the inventory is full. The text itself has no colour, because the torch rack uses it too, and a full
    // rack is good.
    std::string labelText() const override
    {
        return isExceeded() ? "[E5605A]" + Super::labelText() + "[-]" : Super::labelText();
    }

protected:
    const Storage& store() const override { return Storage::inventory; }
    std::vector<std::string> changes() const override { return {Events::ItemCreateDone, Events::ItemDestroyDone}; }
};
