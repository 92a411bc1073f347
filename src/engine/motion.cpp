#include "engine/motion.h"

#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/log.h"

#include <algorithm>
#include <vector>

namespace {
// Those that stopped leave a gap until the frame's motion is over. The list outlives all widgets, also those
// that go with the process.
std::vector<Moving*>& moving = *new std::vector<Moving*>;
}

void Moving::StartMoving()
{
    if (slot >= 0) return;
    FrameLoop::onMotion.AddOnce(&Moving::MoveAll);
    slot = static_cast<int>(moving.size());
    moving.push_back(this);
}

void Moving::StopMoving()
{
    if (slot >= 0) moving[static_cast<std::size_t>(slot)] = nullptr;
    slot = -1;
}

void Moving::MoveAll()
{
    // What starts during the walk waits for the next frame.
    const std::size_t count = moving.size();
    for (std::size_t i = 0; i < count; ++i)
        if (moving[i]) RunSafely("Motion", [&] { moving[i]->OnMotion(GameTime::realDelta); });
    std::erase(moving, nullptr);
    for (std::size_t i = 0; i < moving.size(); ++i) moving[i]->slot = static_cast<int>(i);
}
