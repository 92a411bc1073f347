/*
 * Rewrites the label from the countdown of `key` at each update, and blanks it below one second.
 */
#include "app/time_start.h"

DEFINE_CLASS(TimeStart)

void TimeStart::OnUpdate()
{
    const int seconds = TimeController::GetCountdown(key).Value();
    TimeLabel->text = seconds < 1 ? "" : TimeController::GetCountdownStr(seconds);
}
