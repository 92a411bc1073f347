/*
 * Clears the HUD instances below the interface's container, and shows the name of a place in a
 * copy of the subtitle's template.
 */
#include "ui/ui_hud_instance.h"

#include "data/resource_cache.h"
#include "engine/widgets/label.h"
#include "ui/ui.h"

#include <ranges>

DEFINE_CLASS(UIHudInstance)
DEFINE_CLASS(UILocationNameSubtitle)

Coroutine UIHudInstance::Clear()
{
    if (!UI::i || !UI::i->containerDirectory) co_return;
    const auto shown = UI::i->containerDirectory->GetAllBelow<UIHudInstance>();
    // The instances are collected before the loop, because Dispose may destroy objects below the
    // container while it runs.
    for (UIHudInstance* instance : std::views::reverse(shown)) instance->Dispose();
}

void UILocationNameSubtitle::Play(const std::string& locationName)
{
    // Without an interface there is no subtitleContainer to hold the copy.
    if (!UI::i) return;
    if (const auto* original = ResourceCache::LoadUI<SceneObject>({"HUDs", className}))
        AddChild(*UI::i->subtitleContainer, *original).Get<UILocationNameSubtitle>()->Initialize(locationName);
}

void UILocationNameSubtitle::Initialize(const std::string& locationName)
{
    object().position = initialPosition;
    if (auto* label = object().GetBelow<Label>()) label->text = locationName;
}
