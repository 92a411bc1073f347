#include "common/platform_services.h"

#include "platform/frame_loop.h"
#include "platform/routine.h"

static Routine Reward(Operation<void()> onWatched)
{
    co_await NextFrame();
    if (onWatched) onWatched();
}

void (*PlatformServices::ShowVideo)(std::string, Operation<void()>) = [](std::string, Operation<void()> onWatched) {
    FrameLoop::StartRoutine(Reward(std::move(onWatched)));
};
