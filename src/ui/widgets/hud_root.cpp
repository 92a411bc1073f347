/*
 * Waking stores the object in the static `go`, where a later instance replaces it.
 */
#include "ui/widgets/hud_root.h"

DEFINE_CLASS(HUDRoot)
