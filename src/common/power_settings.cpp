#include "common/power_settings.h"

DEFINE_CLASS(PowerSettings)
