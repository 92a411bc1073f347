#pragma once

#include "ui/ui.h"

// Shows a thing on the T below `place`, which is created if necessary. T is a UIInstance:
//
//   ShowIn<UIItemDetail>(*detailFrame, item.SID());
template <class T>
T* ShowIn(SceneObject& place, const std::string& identifier)
{
    auto* shown = place.GetBelow<T>();
    if (!shown) shown = UI::AddInstance<T>(place);
    if (shown) shown->Initialize(identifier);
    return shown;
}
