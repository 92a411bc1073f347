// The page of an item, where the player can lock it, level it up and salvage it.
//
//   if (auto* module = UI::Open<UIItemDetailModule>("Modules")) module->Initialize(item.SID());
#pragma once

#include "engine/widgets/toggle.h"
#include "items/item.h"
#include "screens/parts/level_up_ui.h"
#include "ui/ui_division.h"

#include <string>

class UIItemDetailModule : public UIModule, public LevelUpUI {
    CLASS(UIItemDetailModule, UIModule)
    FIELDS_OF(Super, lock_Toggle, detailFrame, feeUI, levelUp_FeeInfo, levelUp_Exceed, levelUp_Button, salvage_Button)
    HANDLERS(OnChangeToggle_Lock, OnClick_LevelUp, OnClick_Salvage, Close)

    Ref<Item> item;
    Ref<Toggle> lock_Toggle;
    Ref<SceneObject> detailFrame;
    Ref<Button> salvage_Button;

    // Shows the item with this SID. Does nothing if there is no such item.
    void Initialize(const std::string& SID);
    void Refresh();

    void OnChangeToggle_Lock();
    void OnClick_LevelUp();
    void OnClick_Salvage();
    void Close();

    void OnStartSubRoutine() override;
};

// These two dialogs aren't used yet: a level-up needs no question, and items can't be promoted.
class UIItemLevelingConfirm : public UIConfirm {
    CLASS(UIItemLevelingConfirm, UIConfirm)
};

class UIItemUpgradingConfirm : public UIConfirm {
    CLASS(UIItemUpgradingConfirm, UIConfirm)

    std::string itemSID;
    Ref<Item> item;

    void Initialize(const std::string& SID);
    void Refresh() {}
    void OnClick_Cancel() {}
    void OnClick_Upgrade() {}
};
