#include "ui/screen_layer.h"

#include "ui/ui.h"
#include "ui/ui_division.h"

#include <algorithm>
#include <utility>

static constexpr int height = 100, count = 10;

// Returns the panel of a screen that belongs to a layer, or `nullptr` for others, such as the bars and warnings of a
// battle.
static Panel* PanelOf(const SceneObject& screen)
{
    auto* panel = screen.Get<UIDivision>() && !screen.Get<UIContext>() ? screen.Get<Panel>() : nullptr;
    return panel && panel->depth < height * count ? panel : nullptr;
}

// Returns the panels of all open screens that belong to a layer, lowest first.
static std::vector<Panel*> OpenPanels()
{
    std::vector<Panel*> panels;
    for (const Ref<SceneObject>& screen : UI::i->goList) {
        if (Panel* panel = screen && screen->isActive() ? PanelOf(*screen) : nullptr) panels.push_back(panel);
    }
    std::ranges::stable_sort(panels, {}, &Panel::depth);
    return panels;
}

// Renumbers the layers, so that closed screens leave no gaps.
static void CloseGaps(const std::vector<Panel*>& panels)
{
    int layer = -1, last = -1;
    for (Panel* panel : panels) {
        const int own = panel->depth / height;
        if (std::exchange(last, own) != own) ++layer;
        panel->depth += (layer - own) * height;
    }
}

ScreenLayer::ScreenLayer(const SceneObject& first)
{
    if (nesting++ > 0 || !UI::i) return;
    const std::vector<Panel*> panels = OpenPanels();
    CloseGaps(panels);
    const int top = panels.empty() ? 0 : panels.back()->depth;
    const Panel* panel = PanelOf(first);
    const bool isHidden = panel && UI::CheckIsToggle(first.name) && panel->depth <= top % height;
    current = std::min(top / height + isHidden, count - 1);
}

void ScreenLayer::Take(SceneObject& screen) const
{
    if (Panel* panel = PanelOf(screen)) panel->depth += current * height;
}

bool ScreenLayer::IsCovered(std::string_view name)
{
    const SceneObject* screen = UI::Find(name);
    const Panel* panel = screen ? PanelOf(*screen) : nullptr;
    return panel && std::ranges::any_of(OpenPanels(), [&](const Panel* above) {
               return above->depth > panel->depth &&
                      (above->object().Get<UIWindow>() || above->object().Get<UIConfirm>());
           });
}
