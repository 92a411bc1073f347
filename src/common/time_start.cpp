/*
 * Reads the countdown on each update, so the label needs no subscription.
 */
#include "common/time_start.h"

DEFINE_CLASS(TimeStart)

void TimeStart::OnUpdate()
{
    if (!TimeLabel) return;
    const int seconds = TimeController::GetCountdown(key).Value();
    TimeLabel->text = seconds < 1 ? "" : TimeController::GetCountdownStr(seconds);
}
