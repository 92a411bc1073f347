#pragma once

#include "ui/ui.h"

// Shows a thing on the T below `place`. Adds a T if there is none. T is a UIInstance, such as a panel or an icon:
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
