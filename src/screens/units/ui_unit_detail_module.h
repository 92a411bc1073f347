// What the player can do for a hero: level him up for a fee, promote him at the limit of his grade, and lock him, so
// that nothing consumes him. It asks by events of the bus and refreshes on the answers. An animator on its object may
// have a state "Rise", for the moment in which he gets stronger.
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

    Ref<Label> levelLabel; // the level, and the highest of his grade
    Ref<Slider> levelBar;
    Ref<Sprite> upgradeInfoBackground, upgradeInfo; // the grade, of so many
    Ref<Button> upgradeButton;
    Ref<Toggle> lockButton;
    Ref<SceneObject> VoidUpgrade; // the offer of more levels for a video, beside the button

    void OnStartSubRoutine() override;

    void Refresh() override;
    void RefreshUpgradeInfo();

    void OnClick_Upgrade();
    void OnClick_LevelUp(); // now and then offers a video, but never to somebody who is being guided
    void OnClickVoid_LevelUp();
    void OnClickDeselect_LevelUp();
    void OnClick_LevelUp100(); // for developers: no template can bind it
    void OnClick_LockButton();
    void OnClick_DetailTextButton();

    // Whether a number from 1 to 99 brings a hero of this level the offer.
    static bool IsOffered(int level, int roll);

private:
    void ShowOffer();
    bool isGuided() const;
    static void RequestLevelUp(Unit& hero, int amount);

    Ref<Unit> offeredUnit; // who may rise by a video; others may be looked at meanwhile
};
