// The lobby's buttons. The one in the middle opens the map, but only if there is somebody in the line-up.
#pragma once

#include "ui/menu_data.h"
#include "ui/ui_division.h"

class UILobbyContext : public UIContext {
    CLASS(UILobbyContext, UIContext)
    FIELDS_OF(Super, enabledMapWindowButton, disabledMapWindowButton, mapWindowMenuData, nestWindowMenuData, RankMask)
    HANDLERS(EmptyDeckWarning, OpenRank)

    Ref<SceneObject> enabledMapWindowButton,
        disabledMapWindowButton; // the second replaces the first if the deck is empty
    // If the player left a battle for the map, the lobby opens one of these: after a siege the nests, otherwise the
    // map.
    Ref<MenuData> mapWindowMenuData, nestWindowMenuData;
    Ref<SceneObject> RankMask; // darkens the lobby behind the ranking

    // Returns whether the player's deck for the nights is empty.
    static bool IsScenarioDeckEmpty();

    void RefreshMapWindowButton();
    void EmptyDeckWarning(); // asks the player to fill the deck
    void OpenRank();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
};
