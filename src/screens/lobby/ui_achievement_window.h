// The tasks: one row for each chain, with its first step that still has something to give. The player collects the
// rewards here, and the row turns to the next step.
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/tween.h"
#include "events/frame_end_task.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class Achievement;

class UIAchievementDetail : public UIInstance {
    CLASS(UIAchievementDetail, UIInstance)
    FIELDS_OF(Super, title, description, icon, progressBar, progressText, rewardButton, rewardIconList, changeEffect)
    HANDLERS(GetReward)

    struct RewardIcon {
        Ref<SceneObject> frame;         // holds the reward's picture
        Ref<SceneObject> achieveMarker; // it has been given
        FIELDS(frame, achieveMarker)
    };

    std::string SID;
    Ref<Achievement> achievement;

    Ref<Label> title, description;
    Ref<Sprite> icon;
    Ref<Slider> progressBar;
    Ref<Label> progressText;
    Ref<Button> rewardButton;
    std::vector<RewardIcon> rewardIconList;
    Ref<Tweener> changeEffect; // closes the row, and opens it again as the next step

    void Initialize(const std::string& identifier) override;
    void Refresh();
    void GetReward();

private:
    void ShowRewards();
    void ShowProgress();
    Coroutine ChangeRoutine(Ref<Achievement> next);

    std::vector<Ref<SceneObject>> iconList; // the pictures of the rewards
    std::vector<int> iconIndexList;         // which reward each of them shows
    bool isChanging = false;
};

class UIAchievementWindow : public UIWindow {
    CLASS(UIAchievementWindow, UIWindow)
    FIELDS_OF(Super, grid, debugButtonContainer)
    HANDLERS(OnClick_ResetAchievementButton)

    Ref<Grid> grid;
    std::vector<Ref<UIAchievementDetail>> list;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

    void Rebuild();
    void Refresh();

    // --- only in development builds
    Ref<SceneObject> debugButtonContainer;
    void OnClick_ResetAchievementButton(); // the tasks of the nights

private:
    void AddRow(const Achievement& achievement);
    FrameEndTask refreshing{Bind<&UIAchievementWindow::Refresh>(this)};
};
