// The battle's interface: the skill console, the energy, and the buttons for repeating the stage, casting by
// itself, doubled speed, the bag and the way home. Automatic casting and speed last as long as a countdown that
// watched videos fill; every fifth video of a kind brings gems.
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
    // A mode that runs on time earned by videos.
    struct TimedMode {
        FIELDS(button, locked, image, timeText, energy, count, addButton)
        ToggleObject button;
        Ref<SceneObject> locked; // shown instead until the mode is unlocked
        Ref<SceneObject> image;  // what opens after a video
        Ref<Label> timeText;
        Ref<SceneObject> energy; // its children: one lit for each portion of time left
        Ref<SceneObject> count;  // its children: one lit for each video towards the gems
        Ref<Button> addButton;
        Ref<SceneObject> particle;
        bool isVideoRunning = false;
    };

    Ref<UIData> townPortalConfirmUIData, repeatStageConfirmUIData;
    Ref<Grid> buttonGrid;
    ToggleObject repeatStageButtonObject;
    Ref<SceneObject> particlePrefab; // glows on the button of a mode that is on
    TimedMode autoSkillCast, boostBattleSpeed;
    Ref<Button> openBagBtn;
    Ref<SceneObject> lootCounter; // counts what drops; not there in a siege, where nothing does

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
    struct ModeRules; // what the two timed modes differ in besides their widgets
    static const ModeRules autoSkillRules, speedUpRules;

    SceneObject* AddParticle(const ToggleObject& button);
    void UpdateRepeatStageButton();
    void UpdateMode(TimedMode& mode, const ModeRules& rules);
    void Unlock(TimedMode& mode, const ModeRules& rules);
    void ShowTime(TimedMode& mode, const ModeRules& rules, int seconds);
    void AskForVideo(TimedMode& mode, const ModeRules& rules);
    void ShowVideo(TimedMode& mode, const ModeRules& rules);
    static int RewardVideo(const ModeRules& rules); // how many were watched since the last gems
    void ShowThanks(const TimedMode& mode, int count);

    void UnlockRefreshAutoSkillCast() { Unlock(autoSkillCast, autoSkillRules); }
    void UnlockRefreshBattleSpeed() { Unlock(boostBattleSpeed, speedUpRules); }
    void autoSkillTimer(int seconds) { ShowTime(autoSkillCast, autoSkillRules, seconds); }
    void SpeedUpTimer(int seconds) { ShowTime(boostBattleSpeed, speedUpRules, seconds); }

    Ref<SceneObject> repeatStageButtonParticle;
};
