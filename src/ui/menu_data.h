// The assets that describe the lobby's menus and the spots of its map. Players' saved menus refer to an asset by its
// name, so don't rename it.
#pragma once

#include "core/stage_enums.h"
#include "engine/data_asset.h"
#include "engine/scene_object.h"

#include <vector>

class Menu;

class MenuData : public DataAsset {
    CLASS(MenuData, DataAsset)
    FIELDS(isAlwaysUnlocked, prefab, tabMenuList, childMenuList, defaultChildMenuList)
    HANDLERS(Open, Close, Unlock)

    bool isAlwaysUnlocked = false;
    Ref<SceneObject> prefab;                         // the window's template; `nullptr` if the menu has no window
    std::vector<Ref<MenuData>> tabMenuList;          // menus to close when this one opens
    std::vector<Ref<MenuData>> childMenuList;        // menus to close together with this one
    std::vector<Ref<MenuData>> defaultChildMenuList; // menus to open together with this one

    // Returns the saved menu that belongs to this asset, or `nullptr` if the menu table doesn't list it.
    Menu* control();
    // Like control(), but looks the menu up again even if it's known.
    Menu* Initialize();
    void OnWake() override { _control = nullptr; }

    // Call the function of the same name on the saved menu. Log an error if there is none.
    void Open();
    void Close();
    void Unlock();
    // Returns the saved menu. Logs an error and returns `nullptr` if there is none.
    Menu* Required();

private:
    Ref<Menu> _control;
};

// A spot on the map, which leads to one stage.
class SpotData : public MenuData {
    CLASS(SpotData, MenuData)
    FIELDS_OF(Super, context, quality, idx, nextUnlockData)

    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    int idx = 0;                               // number of the stage
    std::vector<Ref<MenuData>> nextUnlockData; // menus that a victory in this stage unlocks

    // Returns the next spot on the road, or `nullptr` at its end.
    SpotData* NextSpot() const;
};

// A part of the map. It either lists spots that have assets of their own, or describes a road of `count` spots. On a
// road, each victory unlocks the next spot. A victory in the last spot of the previous part unlocks the road's first
// spot; with `begins`, an achievement does.
struct SpotDataPartList {
    FIELDS(partList, context, quality, count, begins)
    std::vector<Ref<SpotData>> partList;
    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    int count = 0;
    bool begins = false;
};
