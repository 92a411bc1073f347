#include "common/platform_services.h"

#include "engine/coroutine.h"
#include "engine/frame_loop.h"

static Coroutine Reward(RewardedVideo film)
{
    co_await NextFrame();
    for (const auto& step : {film.onStarted, film.onWatched, film.onClosed})
        if (step) step();
}

void (*PlatformServices::ShowVideo)(RewardedVideo) = [](RewardedVideo film) {
    FrameLoop::StartCoroutine(Reward(std::move(film)));
};
