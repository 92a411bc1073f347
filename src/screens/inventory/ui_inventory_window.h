// The window of the inventory. It has a tab for equipment and one for assets. Each tab has its own MenuData and closes
// together with the window.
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

    // Colours the text red while the inventory is full. The translation itself has no colour, because the counter of
    // torches uses the same translation, and many torches are nothing to warn of.
    std::string labelText() const override
    {
        return isExceeded() ? "[E5605A]" + Super::labelText() + "[-]" : Super::labelText();
    }

protected:
    const Storage& store() const override { return Storage::inventory; }
    std::vector<std::string> changes() const override { return {Events::ItemCreateDone, Events::ItemDestroyDone}; }
};
