// The window with the map of the scenario, whose stages the player knows as nights. Each difficulty has its own map: a
// road from the city through several lands, with a spot for each stage. The map opens at the player's current stage. A
// tap on an unlocked spot opens the stage's panel (ui_map_stage_info.h), where the player starts the battle.
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/toggle.h"
#include "screens/lobby/ui_map_stage_info.h"
#include "ui/menu_data.h"
#include "ui/ui_division.h"

#include <map>
#include <vector>

class UIMapWindow;
class UIMapWindow_Map;
class UnitReference;

// A stage's spot on the map. The spot is enabled while its stage is unlocked.
class UIMapWindow_Spot : public Behaviour {
    CLASS(UIMapWindow_Spot, Behaviour)
    FIELDS_OF(Super, spotData, activeWhenEnabled, activeWhenDisabled, indexLabel, boss)

    static inline std::vector<UIMapWindow_Spot*> spotList; // all active spots

    Ref<SpotData> spotData;
    std::vector<Ref<SceneObject>> activeWhenEnabled, activeWhenDisabled;
    Ref<Label> indexLabel;
    Ref<Sprite> boss; // the boss's picture; only spots made from `bossPrefab` have one

    void Initialize(SpotData& data);
    // Links a part of the map, such as a piece of the road, to this spot: while the spot is enabled, the part shows its
    // child "Held", otherwise its child "Ahead".
    void AddScenery(SceneObject& part);
    bool isEnabledSpot() const { return isFree; }
    bool isUnlocked() const;
    // Returns whether this spot belongs to the player's current stage.
    bool CheckCurrent() const;
    // Updates the spot, and scrolls to it if it belongs to the current stage. Plays an effect on a newly unlocked spot.
    void Refresh();

    void OnEnable() override;
    void OnDisable() override;
    void OnClick() override;

private:
    void SetEnabledSpot(bool value);
    bool isFree = false;
};

// The marker on the current stage's spot.
class UIMapParticle : public Behaviour {
    CLASS(UIMapParticle, Behaviour)
    FIELDS_OF(Super, stageIdxLabel)

    Ref<Label> stageIdxLabel;
    void Initialize(int stageIdx);
};

// The map of one difficulty. It creates its spots, the road and the lands when it is first shown. The pictures of the
// lands come from tools/draw_chapters.py.
class UIMapWindow_Map : public Behaviour {
    CLASS(UIMapWindow_Map, Behaviour)
    FIELDS_OF(Super, quality, spotPrefab, bossPrefab, linePrefab, chapterPrefab, cityPrefab, visibleArea, mapArea,
              scrollView)

    StageQuality quality = StageQuality::Normal;
    // Templates of the map's parts.
    Ref<SceneObject> spotPrefab, bossPrefab; // spots of stages without a boss, and with one
    Ref<SceneObject> linePrefab;             // the road between two spots
    Ref<SceneObject> chapterPrefab;          // a land: the picture behind some of the stages, with its name
    Ref<SceneObject> cityPrefab;             // the city at the beginning of the road
    Ref<Widget> visibleArea, mapArea;
    Ref<ScrollView> scrollView;
    std::vector<Ref<UIMapWindow_Spot>> spotList;

    void SetFocused(bool value);
    void Refresh();
    void OnUpdate() override;
    // Arranges the spots that a map's template contains, in rows of five and sorted by stage. This is a tool for
    // authors of maps, to be called from C++: the game itself never does.
    void SortSpots();
    // Scrolls the map until the spot is in the middle of the visible area.
    void FocusSpot(UIMapWindow_Spot& spot);

private:
    void BuildSpots();
    // Creates the lands, the pictures behind the road. Neighbouring stages with the same battlefield share a land. In
    // the returned map, the key of a land is the index of its first stage in `spots`.
    std::map<std::size_t, SceneObject*> BuildChapters(const std::vector<SpotData*>& spots);
    SceneObject* BuildLine(Vector3 from, Vector3 to);
    Coroutine Slide(Ref<UIMapWindow_Spot> spot);
    UIMapWindow* window() const { return object().GetAbove<UIMapWindow>(); }
    std::vector<Ref<SceneObject>> farLands; // lands that OnUpdate() hasn't started to draw yet
    int slides = 0;                         // number of calls of Slide; each call ends the previous one
};

class UIMapWindow : public UIWindow {
    CLASS(UIMapWindow, UIWindow)
    FIELDS_OF(Super, unlockParticleTemplate, currentStageParticleTemplate, blockArea, qualityList, stageInfo)
    HANDLERS(OnClick_Tab)

    struct QualityData {
        FIELDS(data, tab, map)
        Ref<MenuData> data; // if set, the tab is hidden until this menu is unlocked
        Ref<Toggle> tab;
        Ref<UIMapWindow_Map> map;

        void SetActive(bool value) const; // shows or hides the map, and updates its tab
    };
    Ref<SceneObject> unlockParticleTemplate, currentStageParticleTemplate;
    Ref<SceneObject> blockArea;           // catches all touches while the map scrolls automatically
    std::vector<QualityData> qualityList; // Normal, Nightmare, Hell
    Ref<UIMapWindow_StageInfo> stageInfo;

    // Starts to draw the lands around the player's current stage, in background threads. Call this function again from
    // time to time to keep the finished pictures in the cache.
    static void PrepareLand();

    void OnClick_Tab();
    void OnClick_Spot(const UIMapWindow_Spot& spot);
    void Block(bool value);
    void Unlock(UIMapWindow_Spot& spot);
    void Current(UIMapWindow_Spot& spot);

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

private:
    void RefreshUnlockedSpot(const Menu& menu);
    // If the player has chosen this difficulty, switches back to Normal and shows the reason in a notice.
    void Refuse(StageQuality quality, const char* reason);
    Ref<UIMapParticle> currentStageParticle;
};
