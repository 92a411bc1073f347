// The window of the achievements. Achievements with the same `group_idx` share a row, which shows the first one whose
// rewards the player hasn't collected yet. Once the player collects those rewards, the row changes to the next
// achievement of the group.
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
        Ref<SceneObject> frame;         // holds the reward's icon
        Ref<SceneObject> achieveMarker; // shown once the player has the reward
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
    Ref<Tweener> changeEffect; // closes the row; played backward, opens it with the next achievement

    void Initialize(const std::string& identifier) override;
    void Refresh();
    void GetReward();

private:
    void ShowRewards();
    void ShowProgress();
    Coroutine ChangeRoutine(Ref<Achievement> next);

    std::vector<Ref<SceneObject>> iconList; // icons of the rewards
    std::vector<int> iconIndexList;         // for each icon, the index of its reward: some rewards have no icon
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
    void OnClick_ResetAchievementButton(); // resets all achievements that are about stages of the scenario

private:
    void AddRow(const Achievement& achievement);
    void ShowReward();
    FrameEndTask refreshing{Bind<&UIAchievementWindow::Refresh>(this)};
};
