// Shows a thing in its place: on the copy of T that stands there, or on a new one.
//
//   ShowIn<UIItemDetail>(*detailFrame, item.SID());
#pragma once

#include "ui/ui.h"

template <class T>
T* ShowIn(SceneObject& place, const std::string& identifier)
{
    auto* shown = place.GetBelow<T>();
    if (!shown) shown = UI::AddInstance<T>(place);
    if (shown) shown->Initialize(identifier);
    return shown;
}
