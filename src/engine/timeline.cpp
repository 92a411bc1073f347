/*
 * Computes the speed of clocks by multiplying up the chain of Above(), and scales the frame time
 * by it.
 */
#include "engine/timeline.h"

#include "engine/game_time.h"

DEFINE_CLASS(ScaledClock)
DEFINE_CLASS(GlobalClock)
DEFINE_CLASS(LocalClock)
DEFINE_CLASS(Timeline)

float ScaledClock::timeScale() const
{
    if (paused) return 0;
    // A local scale of 0.5 below a global one of 2 gives 1.
    const ScaledClock* above = Above();
    return above ? above->timeScale() * localTimeScale : localTimeScale;
}

float ScaledClock::deltaTime() const
{
    return GameTime::delta * timeScale();
}

float Timeline::timeScale() const
{
    const ScaledClock* clock = object().Get<LocalClock>();
    if (!clock) clock = GlobalClock::i;
    return clock ? clock->timeScale() : 1;
}

float Timeline::deltaTime() const
{
    return GameTime::delta * timeScale();
}
