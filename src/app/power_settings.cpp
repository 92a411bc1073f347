/*
 * Applies DEFINE_CLASS to PowerSettings and holds no other logic.
 */
#include "app/power_settings.h"

DEFINE_CLASS(PowerSettings)
