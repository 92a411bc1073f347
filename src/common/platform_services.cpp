/*
 * The default ShowVideo plays no ad: a frame later, it runs onStarted, onWatched and onClosed in
 * this order, skipping unset ones.
 */
#include "common/platform_services.h"

#include "engine/coroutine.h"
#include "engine/frame_loop.h"

static Coroutine Reward(RewardedVideo video)
{
    co_await NextFrame();
    for (const auto& step : {video.onStarted, video.onWatched, video.onClosed})
        if (step) step();
}

void (*PlatformServices::ShowVideo)(RewardedVideo) = [](RewardedVideo video) {
    FrameLoop::StartCoroutine(Reward(std::move(video)));
};
