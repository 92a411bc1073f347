/*
 * Holds only the relic table's class definition; the rest is inline.
 */
#include "units/relic.h"

DEFINE_CLASS(RelicTable)
