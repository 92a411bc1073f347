/*
 * Applies DEFINE_CLASS to UISettings and holds no other logic.
 */
#include "app/ui_settings.h"

DEFINE_CLASS(UISettings)
