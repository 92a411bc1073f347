/*
 * Defines the settings class, whose default values stand in its header.
 */
#include "common/ui_settings.h"

DEFINE_CLASS(UISettings)
