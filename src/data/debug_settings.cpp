/*
 * Holds the definition that belongs to the CLASS declaration of DebugSettings.
 */
#include "data/debug_settings.h"

DEFINE_CLASS(DebugSettings)
