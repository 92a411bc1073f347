#include "ui/show_when_idle.h"

#include "engine/game_time.h"
#include "engine/input.h"

DEFINE_CLASS(ShowWhenIdle)

void ShowWhenIdle::Wake()
{
    sinceTouch = 0;
    content->SetActive(false);
}

void ShowWhenIdle::OnUpdate()
{
    sinceTouch = Input::isHeld() || Input::isReleased() ? 0 : sinceTouch + GameTime::realDelta;
    // Stays visible until the finger is lifted, so that the touch doesn't press anything behind it.
    const bool isIdle = sinceTouch >= idleSeconds || (content->isActiveSelf() && !Input::isReleased());
    content->SetActive(isIdle);
}
