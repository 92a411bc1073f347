// The stores. Each of its two tabs is a menu of its own: the equipment, and everything else that lies there.
#pragma once

#include "screens/parts/account_counters.h"
#include "ui/ui_division.h"

class UIInventoryWindow : public UIWindow {
    CLASS(UIInventoryWindow, UIWindow)
    void OnDisableSubRoutine() override;
};

// How many items the player has, and for how many there is room.
class UIInventoryEquipSizeCounter : public UIStorageLevelCounter {
    CLASS(UIInventoryEquipSizeCounter, UIStorageLevelCounter)

    std::vector<std::string> refreshEventName() const override;
    std::string labelText() const override;
    bool canLevelUp() const override;
    bool isExceeded() const override;
    void RequestLevelUp() override;
};
