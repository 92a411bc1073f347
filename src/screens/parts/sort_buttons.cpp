/*
 * Provides the DEFINE_CLASS counterpart of each CLASS declaration in the header.
 */
#include "screens/parts/sort_buttons.h"

DEFINE_CLASS(UIRosterSortButton)
DEFINE_CLASS(UIItemSortButton)
DEFINE_CLASS(UITurretSortButton)
DEFINE_CLASS(UIAssetSortButton)
