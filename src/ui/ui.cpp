/*
 * Opens, finds and closes screens by name through the one UI object and its `goList`. OpenUI()
 * checks the directory and loads the template, then Open() reuses a screen that is already there
 * or clones a new one into a layer. Open(), Find() and Clear() give up early while there is no UI
 * object.
 */
#include "ui/ui.h"

#include "core/format.h"
#include "core/job.h"
#include "data/resource_cache.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/widgets/scroll_view.h"
#include "ui/screen_layer.h"
#include "ui/ui_cancelable.h"
#include "ui/ui_notice.h"
#include "ui/ui_overlays.h"

#include <algorithm>
#include <array>

DEFINE_CLASS(UI)

static constexpr std::array<std::string_view, 12> directories = {"Windows",  "Overlays",  "Contexts", "Masks",
                                                                 "Notices",  "Cutscenes", "Tabs",     "Popups",
                                                                 "Splashes", "Warnings",  "Confirms", "Modules"};

void UI::OnWake()
{
    UISingleton::OnWake();
    cam = object().GetBelow<Camera>();
}

void UI::OnUpdate()
{
    UICancelable::Monitor();
    UINotice::PlayWaiting();
}

SceneObject* UI::OpenUI(std::string_view directory, std::string_view name)
{
    if (std::find(directories.begin(), directories.end(), directory) == directories.end()) {
        Log::Error(FormatText(LOG_FORMAT_DIRECTORY_NOT_FOUND, directory));
        return nullptr;
    }
    const std::string path = FormatText(RESOURCE_PATH_STRUCTURE, directory, name);
    const SceneObject* original = Resources::Exists(path) ? Resources::Template(path) : nullptr;
    if (!original) Resources::Fatal(FormatText("Screen Not Found: {0}", path));
    return original ? Open(*original) : nullptr;
}

SceneObject* UI::AddInstance(SceneObject& parent, std::string_view name)
{
    const auto* original = ResourceCache::LoadUI<SceneObject>({"Instances", name});
    return original ? &AddChild(parent, *original) : nullptr;
}

SceneObject* UI::Open(const SceneObject& original)
{
    if (!i) {
        Log::Error(LOG_FORMAT_UI_NOT_READY);
        return nullptr;
    }
    if (ScreenLayer::IsCovered(original.name)) DisposeUI(original.name); // so that it opens again on top
    SceneObject* screen = Find(original.name);
    if (!screen) {
        // Must exist before the screen is created, because its constructor works out the layer
        // from the panels open at that moment. Take() then adds the layer to the template's depth:
        // in layer 2, a depth of 20 becomes 220.
        const ScreenLayer layer(original);
        screen = original.Get<ScreenRoot>() ? &Clone(original) : &AddChild(i->object(), original);
        layer.Take(*screen);
    }
    screen->SetActive(true);
    return screen;
}

SceneObject* UI::Find(std::string_view name)
{
    if (!i) return nullptr;
    // Destroyed screens stay listed until the frame ends. Skipping them lets Open() create a new
    // copy right after DisposeUI().
    for (const Ref<SceneObject>& screen : i->goList)
        if (screen && !screen->isDying() && screen->name == name) return screen;
    return nullptr;
}

void UI::CloseUI(std::string_view name)
{
    SceneObject* screen = Find(name);
    if (screen && screen->isActive()) Destroy(*screen);
}

void UI::DisposeUI(std::string_view name)
{
    if (SceneObject* screen = Find(name)) Destroy(*screen);
}

Coroutine UI::Clear()
{
    if (!i) co_return;
    if (UIEnemyWarningOverlay::i) Destroy(UIEnemyWarningOverlay::i->object());
    // Runs backwards and compares the index with the current size each time, since the list can
    // shrink while screens are destroyed or during a pause.
    for (int index = static_cast<int>(i->goList.size()) - 1; index >= 0; --index) {
        if (index < static_cast<int>(i->goList.size()) && i->goList[index]) Destroy(*i->goList[index]);
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
        // The UI object may be gone after the pause, so this comes before `goList` is used again.
        if (!i) co_return;
    }
}

void UI::ResetGrid(Grid* grid, bool resetScroll)
{
    if (grid) grid->Reposition(); // otherwise new entries would lie on top of each other for a frame
    if (i) i->StartCoroutine(Reset(grid, resetScroll));
}

Coroutine UI::Reset(Ref<Grid> grid, bool resetScroll)
{
    co_await NextFrame();
    // The grid may have been destroyed during the wait, for example with its screen.
    if (!grid) co_return;
    grid->Reposition();
    if (!resetScroll) co_return;
    if (auto* scrollView = grid->object().GetAbove<ScrollView>()) scrollView->ResetPosition();
}

bool UI::CheckIsToggle(std::string_view name)
{
    // "UIBagWindow" gives true and "UIItemDetailModule" false. The words match anywhere in the
    // name, so "UITableWindow" would count as a tab.
    return name.find("Tab") == name.npos && name.find("Module") == name.npos;
}

void UI::Register(SceneObject& screen)
{
    // A screen that registers twice keeps its first position and isn't listed again.
    if (std::find(goList.begin(), goList.end(), &screen) == goList.end()) goList.emplace_back(&screen);
}

void UI::Unregister(SceneObject& screen)
{
    // Also drops entries whose handle has become null.
    std::erase_if(goList, [&](const Ref<SceneObject>& open) { return !open || open == &screen; });
}
