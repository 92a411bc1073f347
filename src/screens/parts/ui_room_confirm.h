// There is no room for what the player wants: how many places are free and how many it takes, and the two ways to more
// of them, to let go of something or to enlarge the store.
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
    Ref<SceneObject> spareButton, growButton; // each while its way is open

    // For Storage::roster or Storage::inventory; false when no way is open.
    bool Initialize(const Storage& full, int places);
    void OnClick_Spare();
    void OnClick_Grow();
    void OnClick_Close();

private:
    const Storage* store = nullptr;
    std::vector<Ref<Menu>> way; // to where things are let go
};
