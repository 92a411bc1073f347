// The assets that describe the screens and features of the lobby, and the spots of its map. The name of
// the asset is the identity under which the player's saved state of the menu is kept.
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
    Ref<SceneObject> prefab;                         // the window's template; none for a menu without a window
    std::vector<Ref<MenuData>> tabMenuList;          // of these only one is open at a time
    std::vector<Ref<MenuData>> childMenuList;        // closed together with this one
    std::vector<Ref<MenuData>> defaultChildMenuList; // opened together with this one

    // The saved menu behind the asset; none while the menu table doesn't list it.
    Menu* control();
    // Looks it up anew.
    Menu* Initialize();
    void OnWake() override { _control = nullptr; }

    // What the menu of the same name does; without one they only say so in the log.
    void Open();
    void Close();
    void Unlock();
    // The menu; without one it says so in the log.
    Menu* Required();

private:
    Ref<Menu> _control;
};

// A spot of the scenario map.
class SpotData : public MenuData {
    CLASS(SpotData, MenuData)
    FIELDS_OF(Super, context, quality, idx, nextUnlockData)

    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    int idx = 0;                               // the stage that lies there
    std::vector<Ref<MenuData>> nextUnlockData; // what a victory there unlocks

    // The spot that lies behind this one; none at the end of the map.
    SpotData* NextSpot() const;
};

// Spots with assets of their own, or a road of so many: each is unlocked by a victory at the one before, and the
// first by the last one of the road above it in the table, or by a task where the road begins by itself.
struct SpotDataPartList {
    FIELDS(partList, context, quality, count, begins)
    std::vector<Ref<SpotData>> partList;
    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    int count = 0;
    bool begins = false;
};
