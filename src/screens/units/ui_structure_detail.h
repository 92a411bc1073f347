// Icons and rows for UIFortressWindow, which show the core and the turrets. The icons stand in the slots of a deck, and
// leave taps to the slots. The rows form the list of all structures. Each row has stats, fees, and a button that builds
// the structure or levels it up.
#pragma once

#include "screens/parts/level_up_ui.h"
#include "screens/parts/ui_unit_icon.h"

class UICoreIcon : public UIUnitIcon {
    CLASS(UICoreIcon, UIUnitIcon)
    FIELDS_OF(Super, health)

    Ref<Label> health;

    void Initialize(const std::string& SID) override;
};

class UITurretIcon : public UIUnitIcon {
    CLASS(UITurretIcon, UIUnitIcon)
    FIELDS_OF(Super, attack)

    Ref<Label> attack; // the turret's battle score; hidden until the turret has been built

    void Initialize(const std::string& SID) override;
};

class UIStructureDetail : public UIInstance, public LevelUpUI {
    CLASS(UIStructureDetail, UIInstance)
    FIELDS_OF(Super, icon, title, health, description, feeUI, levelUp_FeeInfo, levelUp_Exceed, levelUp_Button,
              purchaseButton)
    HANDLERS(OnClick_LevelUpButton)
    using Thing = Unit;

    std::string SID;
    Ref<Unit> unit;

    Ref<UIUnitIcon> icon;
    Ref<Label> title, health, description;
    // Builds the structure, after which levelUp_Button appears at the same place. With a single button, a double tap
    // would also buy the next level. With two buttons, the second tap is ignored (input.h).
    Ref<Button> purchaseButton;

    Unit* thing() const { return unit; }
    void OnStartSubRoutine() override;
    void Initialize(const std::string& SID) override;
    virtual void Refresh();

    void OnClick_LevelUpButton();
};

class UICoreDetail : public UIStructureDetail {
    CLASS(UICoreDetail, UIStructureDetail)
};

// A turret that hasn't been built has level 0. Building it is its first level-up.
class UITurretDetail : public UIStructureDetail {
    CLASS(UITurretDetail, UIStructureDetail)
    FIELDS_OF(Super, attackPower, attackSpeed, range, checkForeground, selectBackground, setButton)
    HANDLERS(OnClick_SetButton, OnClick_FrameButton)

    Ref<Label> attackPower, range;
    Ref<Label> attackSpeed;            // seconds between two shots
    Ref<SceneObject> checkForeground;  // visible until the turret has been built
    Ref<SceneObject> selectBackground; // visible while the turret is on the wall
    Ref<SceneObject> setButton;        // places the turret on the wall

    void Refresh() override;

    void OnClick_SetButton();
    void OnClick_FrameButton();
};
