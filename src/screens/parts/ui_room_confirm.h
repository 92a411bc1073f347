// Tells the player that a storage has too little room. Shows how many places are free and how many are needed, and
// offers to salvage something or to enlarge the storage.
#pragma once

#include "engine/widgets/label.h"
#include "ui/menu.h"
#include "ui/ui_division.h"

#include <vector>

struct Storage;

class UIRoomConfirm : public UIConfirm {
    CLASS(UIRoomConfirm, UIConfirm)
    FIELDS_OF(Super, title, description, spareButton, spareLabel, growButton)
    HANDLERS(OnClick_Spare, OnClick_Grow, OnClick_Close)

    Ref<Label> title, description, spareLabel;
    // Opens the screen where the player salvages heroes or items; hidden until that screen is unlocked.
    Ref<SceneObject> spareButton;
    Ref<SceneObject> growButton; // enlarges the storage; hidden at its highest level

    // Says that the storage `full`, which is the roster or the inventory, lacks room for `places` more entries. Returns
    // false if both buttons are hidden.
    bool Initialize(const Storage& full, int places);
    void OnClick_Spare();
    void OnClick_Grow();
    void OnClick_Close();

private:
    const Storage* store = nullptr;
    std::vector<Ref<Menu>> salvageMenus; // the window and the tab that OnClick_Spare() opens
};
