#include "engine/real_time_update.h"

#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/log.h"

#include <algorithm>
#include <vector>

namespace {
// Those that stopped leave a gap until the frame's motion is over. The list outlives all widgets, also those
// that go with the process.
std::vector<RealTimeUpdate*>& moving = *new std::vector<RealTimeUpdate*>;
}

void RealTimeUpdate::StartRealTimeUpdate()
{
    if (slot >= 0) return;
    FrameLoop::onRealTimeUpdate.AddOnce(&RealTimeUpdate::MoveAll);
    slot = static_cast<int>(moving.size());
    moving.push_back(this);
}

void RealTimeUpdate::StopRealTimeUpdate()
{
    if (slot >= 0) moving[static_cast<std::size_t>(slot)] = nullptr;
    slot = -1;
}

void RealTimeUpdate::MoveAll()
{
    // What starts during the walk waits for the next frame.
    const std::size_t count = moving.size();
    for (std::size_t i = 0; i < count; ++i)
        if (moving[i]) RunSafely("Motion", [&] { moving[i]->OnRealTimeUpdate(GameTime::realDelta); });
    std::erase(moving, nullptr);
    for (std::size_t i = 0; i < moving.size(); ++i) moving[i]->slot = static_cast<int>(i);
}
