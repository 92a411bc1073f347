// For screens that say what the player can pay: they look again when what he holds has changed, once a frame.
//
//   void UIForgeCraftTab::OnStartSubRoutine() { FollowAssets(*this, Bind<&UIForgeCraftTab::Refresh>(this)); }
#pragma once

#include "data/events.h"
#include "ui/ui_object.h"

#include <memory>

inline void FollowAssets(UIObject& screen, Operation<void()> refresh)
{
    const auto hasChanged = std::make_shared<bool>(false);
    screen.Listen(Events::AssetCurrentAmountChange, {.confirm = {&screen, [hasChanged] { *hasChanged = true; }}});
    screen.Listen(Events::LateUpdate, {.validator = {&screen, [hasChanged] { return *hasChanged; }},
                                       .confirm = {&screen, [hasChanged, refresh = std::move(refresh)] {
                                                       *hasChanged = false;
                                                       refresh();
                                                   }}});
}
