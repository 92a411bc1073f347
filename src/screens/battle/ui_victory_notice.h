// Victory: what the chest brings, who held the wall, and the ways on. While a stage repeats itself, the next fight
// begins after a moment, unless the player takes another way.
#pragma once

#include "core/asset_amounts.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/sprite.h"
#include "screens/battle/stage_widgets.h"
#include "screens/battle/ui_battle_report.h"
#include "ui/ui_data.h"

#include <string>
#include <vector>

class SpotData;

// One reward of the victory: hidden until the chest opens.
struct UIClearBonus {
    FIELDS(widget, clearBonusIconFrame, clearBonusAmountLabel)
    Ref<Widget> widget, clearBonusIconFrame;
    Ref<Label> clearBonusAmountLabel;
    AssetReward reward;

    void Initialize(const AssetReward& rolled);
    void SetActive(bool active);
};

// The chest opens by its own animation, whose events call these.
class UIRewardChest : public Behaviour {
    CLASS(UIRewardChest, Behaviour)
    FIELDS_OF(Super, onChestOpen, onAnimationEnd)
    HANDLERS(OnChestOpen, OnAnimationEnd)

    HandlerList onChestOpen, onAnimationEnd;

    void Play();
    void OnChestOpen() { onChestOpen.Execute(); }
    void OnAnimationEnd() { onAnimationEnd.Execute(); }
};

class UIVictoryNotice : public UIBattleReport {
    CLASS(UIVictoryNotice, UIBattleReport)
    FIELDS_OF(Super, nextStageButtonLabel, clearBonusUI, clearBonusGrid, repeatStageFeeUI, nextStageFeeUI, repeatButton,
              nextStageButton, buttonBackground, autoButton, autoButtonLabel, autoButtonParticlePrefab,
              repeatStageConfirmUIData, rewardChest, wrap, rate, RateAccomplish, placeLabel, actorFrames, bossSign,
              bossPicture)
    HANDLERS(OnChestOpen, OnChestOpenAnimationEnd, OnClick_RepeatStageButton, GoRate, ClouseRate)

    Ref<Label> nextStageButtonLabel;
    std::vector<UIClearBonus> clearBonusUI;
    Ref<Grid> clearBonusGrid;
    UIStageEntryFee repeatStageFeeUI, nextStageFeeUI;
    Ref<Button> repeatButton, nextStageButton;
    Ref<SceneObject> buttonBackground;
    Ref<SceneObject> autoButton; // there while stages repeat, to stop that
    Ref<Label> autoButtonLabel;  // whether it is on
    Ref<SceneObject> autoButtonParticlePrefab;
    Ref<UIData> repeatStageConfirmUIData;
    Ref<UIRewardChest> rewardChest;
    Ref<SceneObject> wrap, rate, RateAccomplish; // the report, the question for a rating, and the thanks
    Ref<Label> placeLabel;                       // the land that was held, and the boss who fell there
    std::vector<Ref<SceneObject>> actorFrames;   // where the heroes cheer
    Ref<SceneObject> bossSign;                   // shows in a boss's night, with
    Ref<Sprite> bossPicture;                     // his head

    void Initialize(Stage& ended, const std::string& title) override;
    void OpenChest() override;
    void OnChestOpen();
    void OnChestOpenAnimationEnd();
    void OnClick_RepeatStageButton();
    void GoRate();
    void ClouseRate();

protected:
    void OnClickRoutine(const std::string& actionName) override;
    void OnEndPlay() override;
    bool ShowFees() override;

private:
    void FindNextStage();
    void GetStageReward();
    void ShowPlace();
    void ShowHeroes();
    Coroutine Cheer();
    void UpdateAutoButton();
    void RepeatStage();
    Coroutine RepeatStageRoutine(float delay);

    Ref<SpotData> nextData; // the place on the map that this victory unlocked
    const StageReference* nextStage = nullptr;
    Ref<SceneObject> autoButtonParticle;
};
