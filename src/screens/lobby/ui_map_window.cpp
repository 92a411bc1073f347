/*
 * Shows the scenario as a winding road of spots, with one map for each difficulty, and opens the
 * stage's panel when the player taps a spot. The tabs choose the map, which builds its spots when
 * it first gets the focus and refreshes them each time. The spot of the current stage asks its map
 * to scroll there. The scroll blocks the window until it ends, then marks the spot and reports
 * Events::MapSpotFocus. PrepareLand() and OnUpdate() have the lands drawn in the background before
 * they come into view.
 */
#include "screens/lobby/ui_map_window.h"

#include "common/translation.h"
#include "core/format.h"
#include "engine/atlas.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/widgets/canvas.h"
#include "events/events.h"
#include "screens/parts/follow_assets.h"
#include "stages/context.h"
#include "stages/stage_table.h"
#include "ui/menu.h"
#include "ui/ui_notice.h"
#include "units/unit_table.h"

#include <algorithm>
#include <cmath>
#include <numbers>

DEFINE_CLASS(UIMapWindow)
DEFINE_CLASS(UIMapWindow_Map)
DEFINE_CLASS(UIMapWindow_Spot)
DEFINE_CLASS(UIMapParticle)

// Returns the name of the sprite that shows the stage's land.
static std::string LandOf(const StageReference& stage)
{
    const std::string& field = stage.scene.background; // such as "Field_Wolfwood"
    // "Field_Wolfwood" becomes "Wolfwood_Map". Without an underscore, find() returns npos, npos +
    // 1 wraps around to 0, and the whole name stays.
    return field.substr(field.find('_') + 1) + "_Map";
}

// --- the window

static Picture* FindPicture(const std::string& sprite)
{
    const Atlas* lands = Resources::LoadAtlas("Chapters");
    return lands ? lands->Find(sprite) : nullptr;
}

static void Prepare(const char* part, const std::string& sprite)
{
    // Takes the size from the template, because the map itself may not have been built yet.
    const SceneObject* shown = Resources::Template(part);
    if (Picture* picture = shown ? FindPicture(sprite) : nullptr) Canvas::PrepareAsync(*picture, shown->size);
}

void UIMapWindow::PrepareLand()
{
    static constexpr int nightsInSight = 5; // number of stages visible above the current stage, and also below it
    const Context* scenario = ContextExtension::ToContext(ContextName::Scenario);
    if (!scenario) return;
    const ContextStageControl& stage = scenario->stageControl;
    const int current = stage.currentStageIdx();
    // Near the start of the road, the city below the first stage is in sight too.
    if (current <= nightsInSight) Prepare("UI/Parts/MapCity", "City_Map");
    // Checks only the two ends of the visible part. Stage 12 gives 7 and 17. Stage 2 gives -3 and
    // 7, and the clamp raises -3 to 1.
    for (const int night : {current - nightsInSight, current + nightsInSight})
        if (const auto* row = StageExtension::ToStageModel(ContextName::Scenario, stage.currentStageQuality(),
                                                           std::clamp(night, 1, ContextStageControl::stagesOfQuality)))
            Prepare("UI/Parts/MapChapter", LandOf(*row));
}

void UIMapWindow::OnStartSubRoutine()
{
    ListenFor(Events::MenuUnlock, [this](const Menu& menu) { RefreshUnlockedSpot(menu); });
    if (stageInfo) FollowAssets(*this, Bind<&UIMapWindow_StageInfo::ShowTickets>(stageInfo.Get()));
    const Context* scenario = ContextExtension::ToContext(ContextName::Scenario);
    if (!scenario) return;
    for (const QualityData& entry : qualityList)
        if (entry.map && entry.tab && entry.map->quality == scenario->stageControl.currentStageQuality())
            entry.tab->SetValue(true);
}

void UIMapWindow::OnEnableSubRoutine()
{
    // The window opens with the map, even if the panel was open when the player left.
    if (stageInfo) stageInfo->object().SetActive(false);
}

void UIMapWindow::RefreshUnlockedSpot(const Menu& menu)
{
    // This list holds only enabled spots, because OnDisable() takes them out. Spots of a hidden
    // map are refreshed when SetFocused() shows that map.
    for (UIMapWindow_Spot* spot : UIMapWindow_Spot::spotList)
        if (spot->spotData && spot->spotData->control() == &menu) spot->Refresh();
}

// Shows the map of the chosen difficulty. A difficulty is locked until the player has reached the last stage of the
// previous one.
void UIMapWindow::OnClick_Tab()
{
    const auto isOn = [](const QualityData& entry) { return entry.tab && entry.tab->Value(); };
    // When the player changes tabs, the old tab turns off first and also calls this function. At that moment, no tab is
    // on.
    if (std::ranges::none_of(qualityList, isOn)) return;
    // A scroll on the old map may have been cut short before it could lift its block.
    Block(false);
    const Context* scenario = ContextExtension::ToContext(ContextName::Scenario);
    if (!scenario) return;
    // The last stage of a difficulty counts as one more completed difficulty. In the first
    // difficulty, numbered 0, the last stage gives 0 + 1 = 1, and so does an early stage of the
    // second, 1 + 0.
    const auto count = [](StageQuality quality, int idx) {
        return static_cast<int>(quality) + (idx == ContextStageControl::stagesOfQuality);
    };
    const ContextStageControl& stage = scenario->stageControl;
    // The current stage can be lower than the best one, so the higher count decides.
    const int cleared = std::max(count(stage.currentStageQuality(), stage.currentStageIdx()),
                                 count(stage.maxStageQuality(), stage.maxStageIdx()));
    Log::Info(FormatText("Completed difficulties: {0}", cleared));
    if (cleared < 1) Refuse(StageQuality::Nightmare, "需要通关一般难度全部关卡");
    if (cleared < 2) Refuse(StageQuality::Hell, "需要通关噩梦难度全部关卡");
    // Has to come after the refusals: Refuse() puts the first tab on, and this loop then shows the
    // map of whichever tab is on.
    for (const QualityData& entry : qualityList)
        if (entry.tab) entry.SetActive(entry.tab->Value());
}

void UIMapWindow::QualityData::SetActive(bool value) const
{
    const Menu* menu = data ? data->control() : nullptr;
    if (tab) {
        // A tab without data is always visible, and a tab with data only once its menu is
        // unlocked.
        tab->object().SetActive(!data || (menu && menu->isUnlocked()));
        // OnClick_Tab() calls this method, so the change must not call OnClick_Tab() again.
        tab->SetValueQuietly(value);
    }
    if (map) map->SetFocused(value);
}

void UIMapWindow::Refuse(StageQuality quality, const char* reason)
{
    const auto refused = static_cast<std::size_t>(quality);
    // Does nothing unless the refused tab is the one that is on. So OnClick_Tab() can refuse every
    // locked difficulty without checking which one the player chose.
    if (refused >= qualityList.size() || !qualityList[refused].tab || !qualityList[refused].tab->Value()) return;
    for (std::size_t i = 0; i < qualityList.size(); ++i)
        if (qualityList[i].tab) qualityList[i].tab->SetValueQuietly(i == 0);
    UIDefaultNotice::Play({Translation::Get(reason)});
}

void UIMapWindow::Block(bool value)
{
    if (blockArea) blockArea->SetActive(value);
}

void UIMapWindow::OnClick_Spot(const UIMapWindow_Spot& spot)
{
    const SpotData& data = *spot.spotData;
    const StageReference* stage = StageTable::i->FindReference([&](const StageReference& row) {
        return row.context == data.context && row.quality == data.quality && row.idx == data.idx;
    });
    if (!stage || !spot.isEnabledSpot())
        return Log::Warning(
            FormatText(stage ? "Stage Not Enabled: {0}, {1}" : "Stage Not Found: {0}, {1}", data.context, data.idx));
    if (!stageInfo) return;
    stageInfo->Refresh(*stage);
    stageInfo->object().SetActive(true);
}

void UIMapWindow::Unlock(UIMapWindow_Spot& spot)
{
    if (unlockParticleTemplate) AddChild(spot.object(), *unlockParticleTemplate);
}

void UIMapWindow::Current(UIMapWindow_Spot& spot)
{
    // Only one spot carries the marker, so the old one goes before a new one is added.
    if (currentStageParticle) Destroy(currentStageParticle->object());
    if (!currentStageParticleTemplate) return;
    currentStageParticle = AddChild(spot.object(), *currentStageParticleTemplate).Get<UIMapParticle>();
    if (currentStageParticle) currentStageParticle->Initialize(spot.spotData->idx);
}

void UIMapParticle::Initialize(int stageIdx)
{
    if (stageIdxLabel) stageIdxLabel->text = ToText(stageIdx);
}

// --- the map of one difficulty

void UIMapWindow_Map::SetFocused(bool value)
{
    object().SetActive(value);
    if (!value) return;
    // The spots are built once and kept when the player changes tabs. If an earlier attempt built
    // none, this tries again.
    if (spotList.empty()) BuildSpots();
    Refresh();
    // Refresh() scrolls to the current stage. If that stage is on another map, this scrolls to the last unlocked spot,
    // or to the first one if all are locked.
    const auto isFree = [](const Ref<UIMapWindow_Spot>& spot) { return spot && spot->isEnabledSpot(); };
    // Searches backwards, because the spots are stored in the order of the road.
    const auto furthest = std::find_if(spotList.rbegin(), spotList.rend(), isFree);
    if (!spotList.empty() && std::ranges::none_of(spotList, &UIMapWindow_Spot::CheckCurrent))
        FocusSpot(furthest != spotList.rend() ? **furthest : *spotList.front());
}

// The road is a sine curve that leads upwards. Ten stages make one full wave.
static constexpr float step = 150, swing = 300, turn = std::numbers::pi_v<float> / 5;
// Room below the first spot and above the last one.
static constexpr float belowTheRoad = 650, aboveTheRoad = 240;

void UIMapWindow_Map::BuildSpots()
{
    if (!spotPrefab || !mapArea || !MenuTable::i) return;
    std::vector<SpotData*> spots;
    for (const Ref<SpotData>& spot : MenuTable::i->spotDataList)
        if (spot && spot->context == ContextName::Scenario && spot->quality == quality) spots.push_back(spot);
    SceneObject& area = mapArea->object();
    // 10 spots give 150 * 9 + 650 + 240 = 2240. The max() prevents 0 - 1, which would wrap around
    // to a huge unsigned number.
    area.size.y = step * (std::max<std::size_t>(spots.size(), 1) - 1) + belowTheRoad + aboveTheRoad;
    // Places are measured from the middle of the area, hence the half height. In an area of 2240,
    // spot 0 is at (0, -470) and spot 2 at about (285, -170).
    const auto placeOf = [&](std::size_t i) {
        return Vector3{swing * std::sin(turn * i), belowTheRoad + step * i - area.size.y / 2, 0};
    };
    // The lands and lines come before the spots, because the last loop hands them to the spots as
    // scenery.
    const auto lands = BuildChapters(spots);
    std::vector<SceneObject*> lines;
    // Line i leads to spot i. The first one has no spot to start from, so it starts 1.4 * 150 =
    // 210 below spot 0.
    for (std::size_t i = 0; i < spots.size(); ++i)
        lines.push_back(BuildLine(i == 0 ? placeOf(0) - Vector3{0, 1.4f * step, 0} : placeOf(i - 1), placeOf(i)));
    if (cityPrefab) {
        SceneObject& city = AddChild(area, *cityPrefab);
        // Puts the city's lower edge on the area's lower edge. A city of 600 in an area of 2240
        // gets -820, and 300 below that is -1120, the edge.
        city.position.y = (city.size.y - area.size.y) / 2;
    }
    for (std::size_t i = 0; i < spots.size(); ++i) {
        const StageReference* stage = StageExtension::ToStageModel(ContextName::Scenario, quality, spots[i]->idx);
        const bool hasBoss = stage && bossPrefab && UIMapWindow_StageInfo::FindBoss(*stage);
        SceneObject& spot = AddChild(area, hasBoss ? *bossPrefab : *spotPrefab);
        spot.position = placeOf(i);
        spot.name = ToText(spots[i]->idx);
        spotList.emplace_back(spot.Get<UIMapWindow_Spot>());
        if (lines[i]) spotList.back()->AddScenery(*lines[i]);
        // A land is stored under the index of its first spot, so the whole land changes its look
        // when that spot is unlocked.
        if (const auto land = lands.find(i); land != lands.end()) spotList.back()->AddScenery(*land->second);
        spotList.back()->Initialize(*spots[i]);
    }
}

SceneObject* UIMapWindow_Map::BuildLine(Vector3 from, Vector3 to)
{
    if (!linePrefab) return nullptr;
    const Vector3 way = to - from;
    SceneObject& line = AddChild(mapArea->object(), *linePrefab);
    line.position = from + way * 0.5f;
    // Rotates only the road, not the glow around it: without a graphics card, rotated sprites take many times longer to
    // draw.
    for (const auto& side : line.Children())
        for (const auto& part : side->Children()) {
            if (part->name != "Road") continue;
            // Turns radians into degrees: a line straight up has pi / 2, which becomes 90.
            part->rotation = Quaternion::AboutAxis({0, 0, 1}, std::atan2(way.y, way.x) / degreesToRadians);
            // The scale is relative to the line's own width: a way of 240 with a line of 160 gives
            // 1.5.
            part->scale.x = way.Length() / line.size.x;
        }
    return &line;
}

std::map<std::size_t, SceneObject*> UIMapWindow_Map::BuildChapters(const std::vector<SpotData*>& spots)
{
    static constexpr float border = 180; // how far each land reaches into its neighbours
    std::map<std::size_t, SceneObject*> lands;
    if (!chapterPrefab) return lands;
    SceneObject& area = mapArea->object();
    // Joins neighbouring spots with the same background into one land. Backgrounds A, A, B, A give
    // three lands, which start at 0, 2 and 3.
    for (std::size_t first = 0, next = 0; first < spots.size(); first = next) {
        const StageReference* stage = StageExtension::ToStageModel(ContextName::Scenario, quality, spots[first]->idx);
        if (!stage) break;
        for (next = first + 1; next < spots.size(); ++next) {
            const StageReference* other =
                StageExtension::ToStageModel(ContextName::Scenario, quality, spots[next]->idx);
            if (!other || other->scene.background != stage->scene.background) break;
        }
        SceneObject& land = AddChild(area, *chapterPrefab);
        // Each spot adds one step to the height, half of it below the spot and half above. A land
        // of 3 spots is 150 * 3 + 2 * 180 = 810 high.
        land.size.y = step * (next - first) + 2 * border;
        // Measured from the area's lower edge: the first land starts at 650 - 75 - 180 = 395. The
        // next line converts this to the land's middle, measured from the area's middle.
        const float lower = belowTheRoad + step * (first - 0.5f) - border;
        land.position.y = lower + (land.size.y - area.size.y) / 2;
        for (const char* side : {"Held", "Ahead"})
            if (SceneObject* picture = land.Child(side)) {
                picture->size.y = land.size.y;
                if (auto* sprite = picture->Get<Sprite>()) sprite->sprite = LandOf(*stage);
            }
        if (SceneObject* name = land.Child("Name")) {
            if (auto* label = name->GetBelow<Label>()) label->text = stage->GetLocationName();
            // Moves the name from the land's middle to `border` above its lower edge. In a land of
            // 810, that is 180 - 405 = -225.
            name->position.y += border - land.size.y / 2;
        }
        lands[first] = &land;
        farLands.emplace_back(&land);
    }
    return lands;
}

void UIMapWindow_Map::Refresh()
{
    for (const Ref<UIMapWindow_Spot>& spot : spotList)
        if (spot) spot->Refresh();
}

void UIMapWindow_Map::SortSpots()
{
    // Arranges the spots in rows instead of along the road. The eighth spot, with i = 7, gets
    // column 2 and row 1, so it stands at (240, 120). Spots without data come first.
    constexpr int rowLength = 5, apart = 120;
    std::vector<UIMapWindow_Spot*> spots = object().GetAllBelow<UIMapWindow_Spot>();
    std::ranges::stable_sort(spots, {}, [](const auto* spot) { return spot->spotData ? spot->spotData->idx : 0; });
    for (int i = 0; i < std::ssize(spots); ++i)
        spots[i]->object().position = {static_cast<float>(i % rowLength * apart),
                                       static_cast<float>(i / rowLength * apart), 0};
}

// Drawing a land takes longer than a frame, so this starts it in the background before the land scrolls into view.
void UIMapWindow_Map::OnUpdate()
{
    static constexpr float near = 1600; // distance from the middle of the visible part
    // A land leaves the list once its drawing has been requested, so each land is requested at
    // most once here.
    std::erase_if(farLands, [this](const Ref<SceneObject>& land) {
        if (!land || !visibleArea) return true;
        const float way = visibleArea->object().ToLocal(land->WorldPosition()).y;
        // Adds half the height so that the land's nearer edge counts, not its middle. A land of
        // 810 is drawn from a distance of 1600 + 405 = 2005.
        if (std::abs(way) > near + land->size.y / 2) return false;
        const auto* sprite = land->GetBelow<Sprite>();
        if (Picture* picture = sprite ? FindPicture(sprite->sprite) : nullptr)
            Canvas::PrepareAsync(*picture, land->size);
        return true;
    });
}

void UIMapWindow_Map::FocusSpot(UIMapWindow_Spot& spot)
{
    StartCoroutine(Slide(&spot));
}

// Takes a Ref because the spot may be gone when the coroutine continues after a frame. The loop
// checks it again each time.
Coroutine UIMapWindow_Map::Slide(Ref<UIMapWindow_Spot> spot)
{
    static constexpr float strength = 10; // share of the remaining distance that the map scrolls per second
    static constexpr float longest = 700; // if the spot is farther away, the map first jumps to this distance
    // Only the newest scroll may go on. An older one sees that `slides` has changed, and ends
    // without lifting the block, which the newer one still needs.
    const int slide = ++slides;
    if (window()) window()->Block(true);
    if (spot && scrollView && visibleArea) {
        const float way = visibleArea->object().ToLocal(spot->object().WorldPosition()).y;
        // At a distance of 1900, this scrolls by 700 - 1900 = -1200, so 700 remain for the visible
        // movement. copysign() does the same for a spot on the other side.
        if (std::abs(way) > longest) scrollView->Scroll({0, std::copysign(longest, way) - way});
    }
    while (slide == slides && spot && scrollView && visibleArea) {
        const Vector3 place = visibleArea->object().ToLocal(spot->object().WorldPosition());
        // A frame of 0.02 seconds covers 10 * 0.02 = 0.2 of the distance. From 0.1 seconds on, the
        // limit of 1 keeps a slow frame from scrolling past the spot.
        const float part = std::min(strength * GameTime::delta, 1.f);
        // Near the map's end, the spot can't reach the middle, so the distance alone would never
        // end the loop. An offset that hardly changes ends it as well.
        const Vector2 before = scrollView->Offset();
        scrollView->Scroll({0, -place.y * part});
        if (std::abs(place.y) < 2 || (scrollView->Offset() - before).Length() < 0.5f)
            break; // arrived, or at the map's end
        co_await NextFrame();
    }
    if (slide != slides) co_return;
    if (window()) {
        window()->Block(false);
        // SetFocused() also scrolls to spots that aren't current, and those get no marker.
        if (spot && spot->CheckCurrent()) window()->Current(*spot);
    }
    // Reported once the newest scroll ends, even if there was no spot or scroll view to move.
    Events::MapSpotFocus.Report();
}

// --- a spot

void UIMapWindow_Spot::Initialize(SpotData& data)
{
    spotData = &data;
    if (indexLabel) indexLabel->text = ToText(data.idx);
    // FindBoss() goes through all waves of the stage, so it runs only for spots that have a
    // picture to fill.
    const StageReference* stage = boss ? StageExtension::ToStageModel(data.context, data.quality, data.idx) : nullptr;
    const UnitReference* waiting = stage ? UIMapWindow_StageInfo::FindBoss(*stage) : nullptr;
    if (!waiting || !waiting->figure()) return;
    boss->Show(waiting->figure()->icon.atlas, waiting->figure()->icon.small);
}

void UIMapWindow_Spot::AddScenery(SceneObject& part)
{
    // Only registers the parts. They change when SetEnabledSpot() runs next, in the Refresh() that
    // follows the building of the map.
    if (SceneObject* held = part.Child("Held")) activeWhenEnabled.emplace_back(held);
    if (SceneObject* ahead = part.Child("Ahead")) activeWhenDisabled.emplace_back(ahead);
}

bool UIMapWindow_Spot::isUnlocked() const
{
    Menu* menu = spotData ? spotData->control() : nullptr;
    return menu && menu->isUnlocked();
}

bool UIMapWindow_Spot::CheckCurrent() const
{
    const Context* context = spotData ? ContextExtension::ToContext(spotData->context) : nullptr;
    // The stage number alone isn't enough, because the numbers repeat in each difficulty.
    return context && context->stageControl.currentStageIdx() == spotData->idx &&
           context->stageControl.currentStageQuality() == spotData->quality;
}

void UIMapWindow_Spot::Refresh()
{
    // OnEnable() can call this before Initialize() has set the data of a new spot.
    if (!spotData) return;
    auto* map = object().GetAbove<UIMapWindow_Map>();
    // OnEnable() and the map's Refresh() can both get here when a map is shown. Slide() then lets
    // only the later scroll finish.
    if (map && CheckCurrent()) map->FocusSpot(*this);
    Menu* menu = spotData->control();
    if (!menu || !menu->isUnlocked()) return SetEnabledSpot(false);
    if (menu->isNew()) {
        // Marking the menu as read makes the unlocking effect appear only at the first refresh
        // after the unlock.
        menu->MarkAsRead();
        if (auto* window = object().GetAbove<UIMapWindow>()) window->Unlock(*this);
    }
    SetEnabledSpot(true);
}

void UIMapWindow_Spot::SetEnabledSpot(bool value)
{
    isFree = value;
    for (const Ref<SceneObject>& part : activeWhenEnabled)
        if (part) part->SetActive(value);
    for (const Ref<SceneObject>& part : activeWhenDisabled)
        if (part) part->SetActive(!value);
}

void UIMapWindow_Spot::OnEnable()
{
    spotList.push_back(this);
    Refresh();
}

void UIMapWindow_Spot::OnDisable()
{
    std::erase(spotList, this);
}

void UIMapWindow_Spot::OnClick()
{
    // A spot without data counts as locked, so OnClick_Spot() can rely on `spotData`.
    if (!isUnlocked()) return UIDefaultNotice::Play({Translation::Get("MapWindow_Notice_NOT_UNLOCKED")});
    if (auto* window = object().GetAbove<UIMapWindow>()) window->OnClick_Spot(*this);
}
