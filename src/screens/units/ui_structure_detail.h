// The fortress's buildings as its window shows them: the core, whose fall ends a night, and the turrets. A small icon
// for the places where they stand, which leaves taps to its place, and a row of the list, with all that it costs to
// build or improve one.
#pragma once

#include "screens/parts/level_up_ui.h"
#include "screens/parts/ui_unit_icon.h"

class UICoreIcon : public UIUnitIcon {
    CLASS(UICoreIcon, UIUnitIcon)
    FIELDS_OF(Super, health)

    Ref<Label> health;

    static UICoreIcon* Create(SceneObject& parent);
    void Initialize(const std::string& SID) override;
};

class UITurretIcon : public UIUnitIcon {
    CLASS(UITurretIcon, UIUnitIcon)
    FIELDS_OF(Super, attack)

    Ref<Label> attack; // its battle score, once it is built

    static UITurretIcon* Create(SceneObject& parent);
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
    // In place of levelUp_Button while it isn't built yet, so that a double tap that builds it doesn't buy its next
    // level, too.
    Ref<Button> purchaseButton;

    Unit* thing() const { return unit; }
    void OnStartSubRoutine() override;
    void Initialize(const std::string& SID) override;
    virtual void Refresh();

    void OnClick_LevelUpButton();
};

class UICoreDetail : public UIStructureDetail {
    CLASS(UICoreDetail, UIStructureDetail)

    static UICoreDetail* Create(SceneObject& parent);
};

// A turret that isn't built yet has level 0: to build it is its first level-up.
class UITurretDetail : public UIStructureDetail {
    CLASS(UITurretDetail, UIStructureDetail)
    FIELDS_OF(Super, attackPower, attackSpeed, range, checkForeground, selectBackground, setButton)
    HANDLERS(OnClick_SetButton, OnClick_FrameButton)

    Ref<Label> attackPower, range;
    Ref<Label> attackSpeed;            // seconds between two shots
    Ref<SceneObject> checkForeground;  // not built yet
    Ref<SceneObject> selectBackground; // stands on the wall
    Ref<SceneObject> setButton;

    static UITurretDetail* Create(SceneObject& parent);
    void Refresh() override;

    void OnClick_SetButton();
    void OnClick_FrameButton();
};
