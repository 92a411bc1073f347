// The scenario's map: for each difficulty a road from the city through the lands, with a spot for each night. It
// opens where the player stands, slides there, and a tap on a free spot tells what waits in that night and leads into
// it. What was held glows.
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

// A night on the map.
class UIMapWindow_Spot : public Behaviour {
    CLASS(UIMapWindow_Spot, Behaviour)
    FIELDS_OF(Super, spotData, activeWhenEnabled, activeWhenDisabled, indexLabel, boss)

    static inline std::vector<UIMapWindow_Spot*> spotList; // those that are active

    Ref<SpotData> spotData;
    std::vector<Ref<SceneObject>> activeWhenEnabled, activeWhenDisabled;
    Ref<Label> indexLabel;
    Ref<Sprite> boss; // his head, where one waits

    void Initialize(SpotData& data);
    // A piece of road or a land has a side "Held" and a side "Ahead": it shows the one once the spot is free.
    void Lead(SceneObject& way);
    bool isEnabledSpot() const { return isFree; }
    bool isUnlocked() const;
    // Whether the player stands here.
    bool CheckCurrent() const;
    // Shows what has changed; a spot that has just become free says so once.
    void Refresh();

    void OnEnable() override;
    void OnDisable() override;
    void OnClick() override;

private:
    void SetEnabledSpot(bool value);
    bool isFree = false;
};

// Marks the spot where the player stands.
class UIMapParticle : public Behaviour {
    CLASS(UIMapParticle, Behaviour)
    FIELDS_OF(Super, stageIdxLabel)

    Ref<Label> stageIdxLabel;
    void Initialize(int stageIdx);
};

// The map of one difficulty. Its spots lie along a winding road; the lands are drawn for it by tools/draw_chapters.py.
class UIMapWindow_Map : public Behaviour {
    CLASS(UIMapWindow_Map, Behaviour)
    FIELDS_OF(Super, quality, spotPrefab, bossPrefab, linePrefab, chapterPrefab, cityPrefab, visibleArea, mapArea,
              scrollView)
    HANDLERS(SortSpots)

    StageQuality quality = StageQuality::Normal;
    Ref<SceneObject> spotPrefab, bossPrefab, linePrefab;
    Ref<SceneObject> chapterPrefab; // a land, behind the road, with its name
    Ref<SceneObject> cityPrefab;    // where the road begins
    Ref<Widget> visibleArea, mapArea;
    Ref<ScrollView> scrollView;
    std::vector<Ref<UIMapWindow_Spot>> spotList;

    void SetFocused(bool value);
    void Refresh();
    void OnUpdate() override;
    // For maps whose spots a template has: puts them into rows of five, in the order of their nights.
    void SortSpots();
    // Slides until the spot is in the middle.
    void FocusSpot(UIMapWindow_Spot& spot);

private:
    void BuildSpots();
    // Each land by its first spot.
    std::map<std::size_t, SceneObject*> BuildChapters(const std::vector<SpotData*>& spots);
    SceneObject* BuildLine(Vector3 from, Vector3 to);
    Coroutine Slide(Ref<UIMapWindow_Spot> spot);
    UIMapWindow* window() const { return object().GetAbove<UIMapWindow>(); }
    std::vector<Ref<SceneObject>> farLands; // that needn't be drawn yet
    int slides = 0;                         // a newer slide takes the place of one that still runs
};

class UIMapWindow : public UIWindow {
    CLASS(UIMapWindow, UIWindow)
    FIELDS_OF(Super, unlockParticleTemplate, currentStageParticleTemplate, blockArea, qualityList, stageInfo)
    HANDLERS(OnClick_Tab)

    struct QualityData {
        FIELDS(data, tab, map)
        Ref<MenuData> data; // without it the tab always shows, else while this menu is open to the player
        Ref<Toggle> tab;
        Ref<UIMapWindow_Map> map;

        void SetActive(bool value) const; // its map shows
    };
    Ref<SceneObject> unlockParticleTemplate, currentStageParticleTemplate;
    Ref<SceneObject> blockArea;           // takes the touches while the map slides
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
