// The map of the scenario. Each difficulty has a map of its own: a road from the city through several lands, with a
// spot for each night. The window opens at the player's current night. A tap on an unlocked spot opens the panel of
// that night (ui_map_stage_info.h), from which the battle starts.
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

// The spot of a night. It is enabled while that night is unlocked.
class UIMapWindow_Spot : public Behaviour {
    CLASS(UIMapWindow_Spot, Behaviour)
    FIELDS_OF(Super, spotData, activeWhenEnabled, activeWhenDisabled, indexLabel, boss)

    static inline std::vector<UIMapWindow_Spot*> spotList; // all active spots

    Ref<SpotData> spotData;
    std::vector<Ref<SceneObject>> activeWhenEnabled, activeWhenDisabled;
    Ref<Label> indexLabel;
    Ref<Sprite> boss; // the boss's picture; only spots made from `bossPrefab` have one

    void Initialize(SpotData& data);
    // Makes a piece of road or a land follow this spot: its child "Held" shows while the spot is enabled, and "Ahead"
    // while it isn't.
    void AddScenery(SceneObject& part);
    bool isEnabledSpot() const { return isFree; }
    bool isUnlocked() const;
    // Returns whether this is the player's current night.
    bool CheckCurrent() const;
    // Updates the spot. If it was unlocked since the last time, also plays an effect.
    void Refresh();

    void OnEnable() override;
    void OnDisable() override;
    void OnClick() override;

private:
    void SetEnabledSpot(bool value);
    bool isFree = false;
};

// The marker on the spot of the current night.
class UIMapParticle : public Behaviour {
    CLASS(UIMapParticle, Behaviour)
    FIELDS_OF(Super, stageIdxLabel)

    Ref<Label> stageIdxLabel;
    void Initialize(int stageIdx);
};

// The map of one difficulty. It creates its spots, the road and the lands when it is first shown.
// tools/draw_chapters.py draws the lands.
class UIMapWindow_Map : public Behaviour {
    CLASS(UIMapWindow_Map, Behaviour)
    FIELDS_OF(Super, quality, spotPrefab, bossPrefab, linePrefab, chapterPrefab, cityPrefab, visibleArea, mapArea,
              scrollView)
    HANDLERS(SortSpots)

    StageQuality quality = StageQuality::Normal;
    // Templates of the map's parts.
    Ref<SceneObject> spotPrefab, bossPrefab; // the spot of a usual night, and of one with a boss
    Ref<SceneObject> linePrefab;             // the road between two spots
    Ref<SceneObject> chapterPrefab;          // a land, with its name
    Ref<SceneObject> cityPrefab;             // the beginning of the road
    Ref<Widget> visibleArea, mapArea;
    Ref<ScrollView> scrollView;
    std::vector<Ref<UIMapWindow_Spot>> spotList;

    void SetFocused(bool value);
    void Refresh();
    void OnUpdate() override;
    // Arranges spots that a template already contains, in rows of five and in the order of their nights. For authors of
    // maps: the game doesn't call it.
    void SortSpots();
    // Scrolls until the spot is in the middle.
    void FocusSpot(UIMapWindow_Spot& spot);

private:
    void BuildSpots();
    // Returns the lands. The key is the index of a land's first spot.
    std::map<std::size_t, SceneObject*> BuildChapters(const std::vector<SpotData*>& spots);
    SceneObject* BuildLine(Vector3 from, Vector3 to);
    Coroutine Slide(Ref<UIMapWindow_Spot> spot);
    UIMapWindow* window() const { return object().GetAbove<UIMapWindow>(); }
    std::vector<Ref<SceneObject>> farLands; // lands whose pictures haven't been requested yet
    int slides = 0;                         // counts calls of Slide; a new call ends the one before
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

        void SetActive(bool value) const; // shows or hides the map, and sets the tab to match
    };
    Ref<SceneObject> unlockParticleTemplate, currentStageParticleTemplate;
    Ref<SceneObject> blockArea;           // catches all touches while the map scrolls automatically
    std::vector<QualityData> qualityList; // Normal, Nightmare, Hell
    Ref<UIMapWindow_StageInfo> stageInfo;

    // Starts to draw the land around the player's stage in background threads. Call it again from time to time to keep
    // the drawings.
    static void PrepareLand();

    void OnClick_Tab();
    void OnClick_Spot(const UIMapWindow_Spot& spot);
    void Block(bool value);
    void Unlock(UIMapWindow_Spot& spot);
    void Current(UIMapWindow_Spot& spot);

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

private:
    void RefreshUnlockedSpot();
    // If the player has chosen this difficulty, returns to Normal and plays the reason as a notice.
    void Refuse(StageQuality quality, const char* reason);
    Ref<UIMapParticle> currentStageParticle;
};
