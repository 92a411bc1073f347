#include "units/relic.h"

DEFINE_CLASS(RelicTable)

void RelicReference::SubInitializeData(const RelicScheme& scheme)
{
    model = scheme.model;
    icon = scheme.icon;
    option = scheme.option;
}

RelicReference* RelicTable::Find(const std::string& model)
{
    return i->FindReference([&](const RelicReference& row) { return row.model == model; });
}
