/*
 * Calculates what a contextual booster adds to the battle score and fills a booster from table
 * columns named after the factors.
 */
#include "units/value_boosters.h"

#include "data/instance_scheme.h"

float ContextualValueBooster::ToBattleScoreFactor() const
{
    using enum ContextualFactor;
    float elements = 0;
    for (const ContextualFactor element : {physical, fire, ice, lightning, earth, dark, light})
        elements += (*this)[element];
    // If only `all` is 0.1 and `fire` 0.7, the result is 0.1 + 1 + 0.7 / 7 = 1.2.
    return (*this)[all] + 1 + elements * (1 / 7.0f);
}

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
