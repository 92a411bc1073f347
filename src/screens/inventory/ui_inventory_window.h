// The stores. Each of its two tabs is a menu of its own: the equipment, and everything else that lies there.
#pragma once

#include "events/events.h"
#include "screens/parts/account_counters.h"
#include "ui/ui_division.h"

class UIInventoryWindow : public UIWindow {
    CLASS(UIInventoryWindow, UIWindow)
    void OnDisableSubRoutine() override;
};

// How many items the player has, and for how many there is room.
class UIInventoryEquipSizeCounter : public UIStorageSizeCounter {
    CLASS(UIInventoryEquipSizeCounter, UIStorageSizeCounter)

    // The tickets have the same text, and full is good for them.
    std::string labelText() const override
    {
        return isExceeded() ? "[E5605A]" + Super::labelText() + "[-]" : Super::labelText();
    }

protected:
    const Storage& store() const override { return Storage::inventory; }
    std::vector<std::string> changes() const override { return {Events::ItemCreateDone, Events::ItemDestroyDone}; }
};
