// The page on which the player strengthens a hero. Levels cost a fee. A hero at the highest level of their grade has to
// be promoted before the next level. The player can also lock a hero, which keeps the altar from using the hero up.
//
// All changes are requests on the event bus, and the page refreshes when they have been made. When the hero gets
// stronger, the animator of the page's object plays its state "Rise", if there is one.
#pragma once

#include "engine/widgets/slider.h"
#include "engine/widgets/toggle.h"
#include "screens/parts/level_up_ui.h"
#include "screens/parts/ui_unit_sheet.h"

class UIUnitDetailModule : public UIUnitSheet, public LevelUpUI {
    CLASS(UIUnitDetailModule, UIUnitSheet)
    FIELDS_OF(Super, levelLabel, levelBar, upgradeInfoBackground, upgradeInfo, upgradeButton, lockButton, feeUI,
              levelUp_FeeInfo, levelUp_Exceed, levelUp_Button, VoidUpgrade)
    HANDLERS(OnClick_Upgrade, OnClick_LevelUp, OnClickVoid_LevelUp, OnClickDeselect_LevelUp, OnClick_LockButton,
             OnClick_DetailTextButton)

    Ref<Label> levelLabel; // the level, and the highest level of the hero's grade
    Ref<Slider> levelBar;
    Ref<Sprite> upgradeInfoBackground; // shows how many grades the hero can reach
    Ref<Sprite> upgradeInfo;           // shows the current grade
    Ref<Button> upgradeButton;
    Ref<Toggle> lockButton;
    Ref<SceneObject> VoidUpgrade; // the offer of several levels for one fee and a video

    void OnStartSubRoutine() override;

    void Refresh() override;
    void RefreshUpgradeInfo();

    void OnClick_Upgrade();
    void OnClick_LevelUp();         // levels the hero up or, at random, shows VoidUpgrade instead
    void OnClickVoid_LevelUp();     // accepts the offer of VoidUpgrade
    void OnClickDeselect_LevelUp(); // declines the offer of VoidUpgrade
    void OnClick_LevelUp100();      // for developers: requests 200 levels. Templates can't use it.
    void OnClick_LockButton();
    void OnClick_DetailTextButton();

    // Returns whether a hero of this level gets the offer of several levels for a video. `roll` is a random number from
    // 1 to 99.
    static bool IsOffered(int level, int roll);

private:
    void ShowOffer();
    bool isGuided() const;
    static void RequestLevelUp(Unit& hero, int amount);

    Ref<Unit> offeredUnit; // the hero with the offer, even while the page shows another one
};
