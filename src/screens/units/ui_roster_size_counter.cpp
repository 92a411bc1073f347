/*
 * Defines the counter's class; its behaviour is inline in the header.
 */
#include "screens/units/ui_roster_size_counter.h"

DEFINE_CLASS(UIRosterSizeCounter)
