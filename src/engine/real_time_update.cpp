#include "engine/real_time_update.h"

#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/log.h"

#include <algorithm>
#include <vector>

namespace {
// A stopped update leaves a null pointer in this list, which the next UpdateAll() removes. The list is never deleted,
// because widgets that are destroyed when the process exits still use it.
std::vector<RealTimeUpdate*>& running = *new std::vector<RealTimeUpdate*>;
}

void RealTimeUpdate::StartRealTimeUpdate()
{
    if (slot >= 0) return;
    FrameLoop::onRealTimeUpdate.AddOnce(&RealTimeUpdate::UpdateAll);
    slot = static_cast<int>(running.size());
    running.push_back(this);
}

void RealTimeUpdate::StopRealTimeUpdate()
{
    if (slot >= 0) running[static_cast<std::size_t>(slot)] = nullptr;
    slot = -1;
}

void RealTimeUpdate::UpdateAll()
{
    // Updates that start during this loop have to wait for the next frame.
    const std::size_t count = running.size();
    for (std::size_t i = 0; i < count; ++i)
        if (running[i]) RunSafely("Real-time update", [&] { running[i]->OnRealTimeUpdate(GameTime::realDelta); });
    std::erase(running, nullptr);
    for (std::size_t i = 0; i < running.size(); ++i) running[i]->slot = static_cast<int>(i);
}
