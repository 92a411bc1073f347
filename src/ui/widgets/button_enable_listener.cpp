/*
 * Checks the conditions at every update, so the button follows the counters.
 */
#include "ui/widgets/button_enable_listener.h"

DEFINE_CLASS(ButtonEnableListener)

bool ButtonEnableListener::CheckEnable() const
{
    if (isDaily() && TimeController::GetIntDailyRefresh(daily).Value() <= 0) return false;
    return !isCount() || TimeController::GetCountdown(count).Value() < 1;
}

void ButtonEnableListener::OnUpdate()
{
    // With both keys `None`, CheckEnable() returns true, which would enable a button that other
    // code had disabled.
    if (button && (isDaily() || isCount())) button->SetEnabled(CheckEnable());
}
