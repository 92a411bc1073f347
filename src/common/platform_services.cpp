#include "common/platform_services.h"

#include "engine/frame_loop.h"
#include "engine/routine.h"

static Routine Reward(Film film)
{
    co_await NextFrame();
    for (const auto& step : {film.onStarted, film.onWatched, film.onClosed})
        if (step) step();
}

void (*PlatformServices::ShowVideo)(Film) = [](Film film) { FrameLoop::StartRoutine(Reward(std::move(film))); };
