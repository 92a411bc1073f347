// Keeps a screen with prices up to date: calls `refresh` at the end of each frame in which the amount of an asset has
// changed.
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
