// The notice after a victory. It pays random rewards, and offers the same stage, the next one and the lobby.
// With automatic repetition, the same stage starts again after a few seconds.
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

// A slot for one reward, which stays hidden until the chest opens.
struct UIClearBonus {
    FIELDS(widget, clearBonusIconFrame, clearBonusAmountLabel)
    Ref<Widget> widget, clearBonusIconFrame;
    Ref<Label> clearBonusAmountLabel;
    AssetReward reward;

    void Initialize(const AssetReward& drawn);
    void SetActive(bool active);
};

// The reward chest. Its animation calls OnChestOpen() and OnAnimationEnd(), which run the template's handlers.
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
    Ref<SceneObject> autoButton; // switches automatic repetition off; hidden while it is off
    Ref<Label> autoButtonLabel;  // says "on" or "off"
    Ref<SceneObject> autoButtonParticlePrefab;
    Ref<UIData> repeatStageConfirmUIData;
    Ref<UIRewardChest> rewardChest;
    Ref<SceneObject> wrap, rate, RateAccomplish; // the report, the request for a rating, and the thanks for it
    Ref<Label> placeLabel;                       // the stage's location and the name of its defeated boss
    std::vector<Ref<SceneObject>> actorFrames;   // each contains a cheering hero
    Ref<SceneObject> bossSign;                   // shown if the stage had a boss or a nest
    Ref<Sprite> bossPicture;

    void Initialize(Stage& ended, const std::string& title) override;
    void OnStartSubRoutine() override;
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

    Ref<SpotData> nextData; // the next stage's place on the map, or `nullptr`
    const StageReference* nextStage = nullptr;
    Ref<SceneObject> autoButtonParticle;
};
