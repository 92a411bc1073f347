// Asks the player whether to promote a hero. Shows the hero's stats before and after the promotion, and its fees.
#pragma once

#include "engine/widgets/button.h"
#include "screens/parts/asset_counter_ui.h"
#include "ui/ui_division.h"

#include <string>

class Unit;

class UIUnitUpgradingConfirm : public UIConfirm {
    CLASS(UIUnitUpgradingConfirm, UIConfirm)
    FIELDS_OF(Super, maxLevel, power, attack, defense, health, grade, upgrade_Fee_0, upgrade_Fee_1, upgradeButton)
    HANDLERS(OnClick_Upgrade, OnClick_Cancel)

    static constexpr const char* SPRITE_FORMAT_BUTTON_ON = "UI_Control_Button_FixedHeight_Outset_Cyan";
    static constexpr const char* SPRITE_FORMAT_BUTTON_OFF = "UI_Control_Button_FixedHeight_Outset_Gray";

    std::string unitSID;
    Ref<Unit> unit;
    Ref<SceneObject> maxLevel, power, attack, defense, health; // each has two labels, "Before" and "After"
    // Contains the backgrounds "Before" and "After", each with a child "Sprite" that shows the grade.
    Ref<SceneObject> grade;
    AssetCounterUI upgrade_Fee_0, upgrade_Fee_1;
    Ref<Button> upgradeButton;

    void OnStartSubRoutine() override;
    void Initialize(const std::string& SID);
    void Refresh();
    void OnClick_Upgrade();
    void OnClick_Cancel();
};
