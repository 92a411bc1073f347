/*
 * Reads the frame limit from the installed settings or a default-constructed instance.
 */
#include "common/power_settings.h"

DEFINE_CLASS(PowerSettings)

int PowerSettings::frameShare()
{
    static const PowerSettings defaults;
    return (i ? *i : defaults).DELTA_TOLERANCE_MILLISECONDS;
}
