/*
 * Expands the class definition macro for the HUD settings in one source file.
 */
#include "figures/hud_settings.h"

DEFINE_CLASS(HudSettings)
