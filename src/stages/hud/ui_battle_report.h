// What opens over the field when a battle has ended: victory with its rewards, or defeat. Each leads home, to the
// same stage again or to another one, and pays that stage's ticket. Its buttons are named as what they do:
// "TownPortal", "RepeatStage", "NextStage", "Retry", "Fallback".
#pragma once

#include "core/asset_amounts.h"
#include "data/trigger.h"
#include "platform/animator.h"
#include "platform/widgets/arrange.h"
#include "platform/widgets/button.h"
#include "platform/widgets/label.h"
#include "platform/widgets/sounds.h"
#include "stages/hud/stage_widgets.h"
#include "ui/ui_data.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class SpotData;
class Stage;
class StageReference;

class UIBattleReport : public UIDivision {
    CLASS(UIBattleReport, UIDivision)
    FIELDS_OF(Super, animator, framePivot, titleLabel, buttons, activateButtonOnEnter)
    HANDLERS(OnClick, OnEnterEnd, OpenChest, OnExitEnd)

    Ref<Animator> animator; // plays "Enter" and "Exit"
    Ref<Widget> framePivot;
    Ref<Label> titleLabel;
    std::vector<Ref<Button>> buttons;
    bool activateButtonOnEnter = false;
    Ref<Stage> stage;

    // Opens the notice T for a stage that has ended.
    template <class T>
    static void Open(Stage& stage, const std::string& title);
    virtual void Initialize(Stage& ended, const std::string& title);

    // --- what the template's animations and buttons call
    void OnClick();
    void OnEnterEnd();
    virtual void OpenChest() {}
    void OnExitEnd();

    UIDivisionCategory category() const override { return UIDivisionCategory::UINotice; }
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

protected:
    virtual void OnClickRoutine(const std::string& actionName) = 0;
    virtual void OnEndPlay() = 0;

    void SetButtonActive(bool active);
    // Pays the stage's ticket and goes there. False, and the buttons are back, when the ticket can't be paid
    // or the game is on its way elsewhere.
    bool PayAndEnter(const StageReference& target);
    // Home, where the map of the scenario opens.
    void ReturnToLobby(int lobbyIndex);

    bool isLeaving = false; // one way is taken; further taps count for nothing

private:
    void Leave();
};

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

    EventList onChestOpen, onAnimationEnd;

    void Play();
    void OnChestOpen() { onChestOpen.Execute(); }
    void OnAnimationEnd() { onAnimationEnd.Execute(); }
};

class UIVictoryNotice : public UIBattleReport {
    CLASS(UIVictoryNotice, UIBattleReport)
    FIELDS_OF(Super, nextStageButtonLabel, clearBonusUI, clearBonusGrid, repeatStageFeeUI, nextStageFeeUI, repeatButton,
              nextStageButton, buttonBackground, autoButtonLabel, autoButtonParticlePrefab, repeatStageConfirmUIData,
              rewardChest, wrap, rate, RateAccomplish, placeLabel, actorFrames, bossSign, bossPicture)
    HANDLERS(OnChestOpen, OnChestOpenAnimationEnd, OnClick_RepeatStageButton, GoRate, ClouseRate)

    Ref<Label> nextStageButtonLabel;
    std::vector<UIClearBonus> clearBonusUI;
    Ref<Grid> clearBonusGrid;
    UIStageEntryFee repeatStageFeeUI, nextStageFeeUI;
    Ref<Button> repeatButton, nextStageButton;
    Ref<SceneObject> buttonBackground;
    Ref<Label> autoButtonLabel; // whether it is on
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

private:
    void FindNextStage();
    void GetStageReward();
    void ShowPlace();
    void ShowHeroes();
    Routine Cheer();
    void UpdateAutoButton();
    void RepeatStage();
    Routine RepeatStageRoutine(float delay);

    Ref<SpotData> nextData; // the place on the map that this victory unlocked
    const StageReference* nextStage = nullptr;
    Ref<SceneObject> autoButtonParticle;
};

class UIDefeatNotice : public UIBattleReport {
    CLASS(UIDefeatNotice, UIBattleReport)
    FIELDS_OF(Super, fallbackStageButtonLabel, adviceLabel, retryStageFeeUI, fallbackStageFeeUI)

    Ref<Label> fallbackStageButtonLabel;
    Ref<Label> adviceLabel; // what would help most
    UIStageEntryFee retryStageFeeUI, fallbackStageFeeUI;

    void Initialize(Stage& ended, const std::string& title) override;

protected:
    void OnClickRoutine(const std::string& actionName) override;
    void OnEndPlay() override;

private:
    const StageReference* fallbackStage = nullptr; // the one before
};

// Switches the automatic repetition of a stage on or off.
class UIRepeatStageConfirm : public UIConfirm {
    CLASS(UIRepeatStageConfirm, UIConfirm)
    FIELDS_OF(Super, repeatStageConfirmUIData, descriptionLabel)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<UIData> repeatStageConfirmUIData; // this popup
    Ref<Label> descriptionLabel;

    void OnStartSubRoutine() override;
    void OnClick_YES();
    void OnClick_NO();
};

// Leaves the battle for the lobby.
class UITownPortalConfirm : public UIConfirm {
    CLASS(UITownPortalConfirm, UIConfirm)
    FIELDS_OF(Super, townPortalConfirmUIData)
    HANDLERS(OnClick_YES, OnClick_NO)

    Ref<UIData> townPortalConfirmUIData; // this popup

    void OnEnableSubRoutine() override { isClicked = false; }
    void OnClick_YES();
    void OnClick_NO();

private:
    bool isClicked = false;
};
