// For screens that say what the player can pay: they look again when what he holds has changed, once a frame.
//
//   void UIForgeCraftTab::OnStartSubRoutine() { FollowAssets(*this, Bind<&UIForgeCraftTab::Refresh>(this)); }
#pragma once

#include "events/frame_end_task.h"
#include "ui/ui_object.h"

#include <memory>

inline void FollowAssets(UIObject& screen, Callback<void()> refresh)
{
    const auto refreshing = std::make_shared<FrameEndTask>(std::move(refresh));
    screen.Listen(Events::AssetCurrentAmountChange, {.confirm = {&screen, [refreshing] { refreshing->Schedule(); }}});
}
