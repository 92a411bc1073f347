// The nests outside the wall: each mode whose stages are sieges is a row, with how far it is burnt, how strong its
// guards are and what lies in it. A found one leads to the panel of its next siege, and from there back to earlier
// ones.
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
    Ref<SceneObject> whenFound, whenHidden; // one of the two shows
    Ref<Label> hint;                        // how it is found

    void Initialize(const std::string& identifier) override; // of the mode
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
    Ref<SceneObject> earlier, later; // lead from siege to siege

    void OnStartSubRoutine() override;

    static std::vector<Context*> Nests(); // the modes that are sieges
    // The siege that is due, and the last one there is.
    static int NextSiege(const Context& nest);
    static int LastSiege(const Context& nest);
    void Show(const Context& chosen, int siege);
    void ShowEarlier();
    void ShowLater();

private:
    Ref<const Context> nest;
    int shownSiege = 0;
};
