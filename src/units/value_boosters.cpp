#include "units/value_boosters.h"

#include "data/instance_scheme.h"

void ContextualValueBooster::Reset(const InstanceScheme& row, const std::string& column)
{
    for (const auto& factor : EnumList<ContextualFactor>()) {
        const char* const link = factor.value < ContextualFactor::weak ? "_" : "_to_";
        Set(factor.value, row[column + link + std::string(factor.name)]);
    }
}
