// The bar at the upper edge, in the lobby and in battles. In battles, it moves down while a banner ad shows.
#pragma once

#include "screens/parts/ui_banner_adapter.h"
#include "ui/ui_division.h"

class UIDashboardContext : public UIContext {
    CLASS(UIDashboardContext, UIContext)
    FIELDS_OF(Super, topUi, lobbyOnly)

    Ref<SceneObject> topUi;                  // the whole bar
    std::vector<Ref<SceneObject>> lobbyOnly; // hidden in battles

    void OnStartSubRoutine() override;
    void OnDisableSubRoutine() override;

private:
    Ref<UIBannerAdapter> bannerAdapter;
};
