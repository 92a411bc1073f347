// The screen around the battlefield: the skill console, and buttons for returning to the lobby, repeating the
// stage, automatic casting, higher speed and the bag. Automatic casting and higher speed are on while their countdowns
// run. Each rewarded video adds time to one of them, and every fifth video for the same countdown also brings gems.
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "ui/ui_data.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class UIBattleContext : public UIContext {
    CLASS(UIBattleContext, UIContext)
    FIELDS_OF(Super, townPortalConfirmUIData, repeatStageConfirmUIData, buttonGrid, repeatStageButtonObject,
              particlePrefab, autoSkillCast, boostBattleSpeed, openBagBtn, lootCounter)
    HANDLERS(OnClick_TownPortalButton, OnClick_RepeatStageButton, OnClick_AutoSkillCastButton1,
             OnClick_BoostBattleSpeedButton1, AddAutoSkillTimer, AddSpeedUpTimer, CloseImage)

    // A button that shows whether its mode is on.
    struct ToggleObject {
        FIELDS(parentObject, on, off)
        Ref<SceneObject> parentObject;
        std::vector<Ref<SceneObject>> on, off;

        void Toggle(bool value);
    };
    // Automatic casting or higher speed: a mode that is on while its countdown runs.
    struct TimedMode {
        FIELDS(button, locked, image, timeText, energy, count, addButton)
        ToggleObject button;
        Ref<SceneObject> locked; // replaces the button until the mode is unlocked
        Ref<SceneObject> image;  // the panel that opens after a video
        Ref<Label> timeText;
        Ref<SceneObject> energy; // shows one child for each video's worth of time left
        Ref<SceneObject> count;  // shows one child for each video since the last reward of gems
        Ref<Button> addButton;   // disabled while no more time can be added; the shipped template has none
        Ref<SceneObject> particle;
        bool isVideoRunning = false;
    };

    Ref<UIData> townPortalConfirmUIData, repeatStageConfirmUIData;
    Ref<Grid> buttonGrid;
    ToggleObject repeatStageButtonObject;
    Ref<SceneObject> particlePrefab; // the glow on the buttons of modes that are on
    TimedMode autoSkillCast, boostBattleSpeed;
    Ref<Button> openBagBtn;
    Ref<SceneObject> lootCounter; // hidden in sieges, where enemies drop nothing

    void OnStartSubRoutine() override;
    void OnDisableSubRoutine() override;

    void OnClick_TownPortalButton();
    void OnClick_RepeatStageButton();
    void OnClick_AutoSkillCastButton1();
    void OnClick_BoostBattleSpeedButton1();
    void AddAutoSkillTimer();
    void AddSpeedUpTimer();
    // Closes the panel that the pressed button belongs to.
    void CloseImage();

private:
    struct ModeRules; // how the two timed modes differ, apart from their widgets
    static const ModeRules autoSkillRules, speedUpRules;

    SceneObject* AddParticle(const ToggleObject& button);
    void UpdateRepeatStageButton();
    void UpdateMode(TimedMode& mode, const ModeRules& rules);
    void Unlock(TimedMode& mode, const ModeRules& rules);
    void ShowTime(TimedMode& mode, const ModeRules& rules, int seconds);
    void AskForVideo(TimedMode& mode, const ModeRules& rules);
    void ShowVideo(TimedMode& mode, const ModeRules& rules);
    static int RewardVideo(const ModeRules& rules); // returns the number of videos since the last reward of gems
    void ShowThanks(const TimedMode& mode, int count);

    void UnlockRefreshAutoSkillCast() { Unlock(autoSkillCast, autoSkillRules); }
    void UnlockRefreshBattleSpeed() { Unlock(boostBattleSpeed, speedUpRules); }
    void autoSkillTimer(int seconds) { ShowTime(autoSkillCast, autoSkillRules, seconds); }
    void SpeedUpTimer(int seconds) { ShowTime(boostBattleSpeed, speedUpRules, seconds); }

    Ref<SceneObject> repeatStageButtonParticle;
};
