/*
 * Reads the name of a force buff's effect, which effect() looks up later.
 */
#include "units/force_buff.h"

DEFINE_CLASS(ForceBuffTable)

void ForceBuffReference::SubInitializeData(const InstanceScheme& row)
{
    _effect = row["effect"];
}
