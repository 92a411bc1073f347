#include "units/force_buff.h"

DEFINE_CLASS(ForceBuffTable)

void ForceBuffReference::SubInitializeData(const ForceBuffScheme& scheme)
{
    model = scheme.model;
    _effect = scheme.effect;
}
