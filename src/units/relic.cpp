#include "units/relic.h"

DEFINE_CLASS(RelicTable)

void RelicReference::SubInitializeData(const RelicScheme& scheme)
{
    model = scheme.model;
    icon = scheme.icon;
    option = scheme.option;
}
