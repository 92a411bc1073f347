// The lobby's buttons. The button in the middle opens the map, unless the player's deck is empty.
#pragma once

#include "ui/menu_data.h"
#include "ui/ui_division.h"

class UILobbyContext : public UIContext {
    CLASS(UILobbyContext, UIContext)
    FIELDS_OF(Super, enabledMapWindowButton, disabledMapWindowButton, mapWindowMenuData, nestWindowMenuData, RankMask)
    HANDLERS(EmptyDeckWarning, OpenRank)

    // The button that opens the map, and the button that replaces it while the deck is empty.
    Ref<SceneObject> enabledMapWindowButton, disabledMapWindowButton;
    // When the player comes home from a battle's report, the lobby opens one of these menus: the nests after a siege,
    // otherwise the map. It opens neither if its guide has news, which they would hide.
    Ref<MenuData> mapWindowMenuData, nestWindowMenuData;
    Ref<SceneObject> RankMask; // darkens the lobby behind the ranking

    // Returns whether the player's deck for the scenario is empty.
    static bool IsScenarioDeckEmpty();

    void RefreshMapWindowButton();
    void EmptyDeckWarning(); // asks the player to fill the deck
    void OpenRank();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
};
