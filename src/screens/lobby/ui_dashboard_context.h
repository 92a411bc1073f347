// The bar at the upper edge, in the lobby and in battles. In a battle it makes way for the advertisement.
#pragma once

#include "screens/parts/ui_banner_adapter.h"
#include "ui/ui_division.h"

class UIDashboardContext : public UIContext {
    CLASS(UIDashboardContext, UIContext)
    FIELDS_OF(Super, topUi, lobbyOnly)

    Ref<SceneObject> topUi;                  // the bar
    std::vector<Ref<SceneObject>> lobbyOnly; // what has no place in a fight

    void OnStartSubRoutine() override;
    void OnDisableSubRoutine() override;

private:
    Ref<UIBannerAdapter> bannerAdapter;
};
