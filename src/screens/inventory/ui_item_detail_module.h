// One item with all that can be done with it: locked, levelled for its fee, and taken apart.
//
//   if (auto* module = UI::Open<UIItemDetailModule>("Modules")) module->Initialize(item.SID());
#pragma once

#include "items/item.h"
#include "platform/widgets/button.h"
#include "platform/widgets/toggle.h"
#include "screens/parts/asset_counter_ui.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class UIItemDetailModule : public UIModule {
    CLASS(UIItemDetailModule, UIModule)
    FIELDS_OF(Super, lock_Toggle, detailFrame, levelUp_Fee, levelUp_FeeInfo, levelUp_Exceed, levelUp_Button,
              salvage_Button)
    HANDLERS(OnChangeToggle_Lock, OnClick_LevelUp, OnClick_Salvage, Close)

    Ref<Item> item;
    Ref<Toggle> lock_Toggle;
    Ref<SceneObject> detailFrame;
    std::vector<AssetCounterUI> levelUp_Fee;
    Ref<SceneObject> levelUp_FeeInfo, levelUp_Exceed; // what the next level costs; shown instead when there is none
    Ref<Button> levelUp_Button, salvage_Button;

    // An unknown item changes nothing.
    void Initialize(const std::string& SID);
    void Refresh();

    void OnChangeToggle_Lock();
    void OnClick_LevelUp();
    void OnClick_Salvage();
    void Close();

    void OnStartSubRoutine() override;

private:
    void RefreshLevelUp();
};

// Questions that nothing asks yet: levels are bought without one, and items can't be promoted.
class UIItemLevelingConfirm : public UIConfirm {
    CLASS(UIItemLevelingConfirm, UIConfirm)
};

class UIItemUpgradingConfirm : public UIConfirm {
    CLASS(UIItemUpgradingConfirm, UIConfirm)
    HANDLERS(OnClick_Cancel, OnClick_Upgrade)

    std::string itemSID;
    Ref<Item> item;

    void Initialize(const std::string& SID);
    void Refresh() {}
    void OnClick_Cancel() {}
    void OnClick_Upgrade() {}
};
