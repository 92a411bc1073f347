#include "units/value_boosters.h"

#include "data/instance_scheme.h"

void ContextualValueBooster::Reset(const InstanceScheme& row, const std::string& column)
{
    std::string name;
    for (const auto& factor : EnumList<ContextualFactor>()) {
        name = column;
        name += factor.value < ContextualFactor::weak ? "_" : "_to_";
        name += factor.name;
        Set(factor.value, row[name]);
    }
}
