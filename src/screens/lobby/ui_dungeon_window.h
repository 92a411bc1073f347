// The window of the nests, with a row for each nest. A nest is a context whose stages are sieges: battles in which the
// player attacks. The row shows how many sieges the player has won there, how strong the enemies are, and the rewards.
// A tap on the row opens the panel of the next siege. There the player can also choose an earlier siege.
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/sprite.h"
#include "screens/lobby/ui_map_stage_info.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class Context;

class UIDungeonDetail : public UIInstance {
    CLASS(UIDungeonDetail, UIInstance)
    FIELDS_OF(Super, picture, title, strength, progressBar, progressText, rewardViewList, whenFound, whenHidden, hint)
    HANDLERS(Enter)

    Ref<Sprite> picture;
    Ref<Label> title, strength, progressText;
    Ref<Slider> progressBar;
    std::vector<Ref<SceneObject>> rewardViewList;
    Ref<SceneObject> whenFound, whenHidden; // shown while the nest is unlocked, and while it is locked
    Ref<Label> hint;                        // how to unlock the nest

    void Initialize(const std::string& identifier) override; // SID of the nest's Context
    void Enter();

private:
    Ref<Context> nest;
};

class UIDungeonWindow : public UIWindow {
    CLASS(UIDungeonWindow, UIWindow)
    FIELDS_OF(Super, grid, stageInfo, earlier, later)
    HANDLERS(ShowEarlier, ShowLater)

    Ref<Grid> grid;
    Ref<UIMapWindow_StageInfo> stageInfo;
    Ref<SceneObject> earlier, later; // buttons of the panel that show the previous siege and the next one

    void OnStartSubRoutine() override;

    static std::vector<Context*> Nests();
    static int NextSiege(const Context& nest); // the first that the player hasn't won; the last one if all are won
    static int LastSiege(const Context& nest);
    void Show(const Context& chosen, int siege);
    void ShowEarlier();
    void ShowLater();

private:
    Ref<const Context> nest;
    int shownSiege = 0;
};
