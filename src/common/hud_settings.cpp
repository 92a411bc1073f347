/*
 * Applies DEFINE_CLASS to HudSettings, whose default values stand in the header.
 */
#include "common/hud_settings.h"

DEFINE_CLASS(HudSettings)
