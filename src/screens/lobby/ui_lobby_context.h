// The lobby's own buttons: the menus, and the way to the map, which asks for a line-up first.
#pragma once

#include "ui/menu_data.h"
#include "ui/ui_division.h"

class UILobbyContext : public UIContext {
    CLASS(UILobbyContext, UIContext)
    FIELDS_OF(Super, enabledMapWindowButton, disabledMapWindowButton, mapWindowMenuData, nestWindowMenuData, RankMask)
    HANDLERS(EmptyDeckWarning, OpenRank)

    Ref<SceneObject> enabledMapWindowButton, disabledMapWindowButton; // one of the two shows
    Ref<MenuData> mapWindowMenuData, nestWindowMenuData; // one opens by itself after a night, the other after a siege
    Ref<SceneObject> RankMask;                           // lies behind the ranking board

    // Whether nobody stands in the line-up of the scenario.
    static bool IsScenarioDeckEmpty();

    void RefreshMapWindowButton();
    void EmptyDeckWarning();
    void OpenRank();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
};
