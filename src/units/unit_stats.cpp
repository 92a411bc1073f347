/*
 * Passes stats down the chain of steps and reads the final ones for battles. Each recalculated
 * Stat hands its value to the same stat of the next step, and the last step keeps plain floats.
 * Those are stored as they come: speed and resistances are only clamped when they are read.
 */
#include "units/unit_stats.h"

#include "common/battle_settings.h"
#include "core/numeric.h"

float UnitBattleData::operator[](UnitStat stat) const
{
    const float value = values[static_cast<int>(stat)];
    const auto within = [&](const MinMaxFloat& bounds) {
        return NumericExtension::Clamp(value, bounds.min, bounds.max);
    };
    if (stat == UnitStat::speed) return within(BattleSettings::i->clampData.speed);
    if (stat >= UnitStat::resistance_all && stat <= UnitStat::resistance_to_boss)
        return within(BattleSettings::i->clampData.resistance);
    return value;
}

ConditionalValueBooster UnitBattleData::Conditional(UnitStat chance) const
{
    const auto first = values.begin() + static_cast<int>(chance);
    // Needs the factor and the bonus right behind the chance in UnitStat, as in block_chance,
    // block_factor, block_bonus.
    return {first[0], first[1], first[2]};
}

ContextualValueBooster UnitBattleData::Contextual(UnitStat all) const
{
    ContextualValueBooster::Values factors;
    for (const auto& factor : EnumList<ContextualFactor>())
        factors[static_cast<int>(factor.value)] = (*this)[all + factor.value];
    return ContextualValueBooster(factors);
}

float UnitBattleData::ToDefenceScore() const
{
    return ((*this)[UnitStat::health] + (*this)[UnitStat::defence]) * block().ToBattleScoreFactor() *
           resistance().ToBattleScoreFactor();
}

UnitPropertyData::UnitPropertyData(Unit& unit, UnitPropertyData* nextProperties, UnitBattleData* nextValues)
    : UnitSubClass(unit), nextProperties(nextProperties), nextValues(nextValues)
{
    // The array creates its stats without an owner, and Stat::Refresh() can't do without one.
    for (Stat& stat : stats) stat.owner = this;
}

void UnitPropertyData::Stat::Refresh()
{
    Calculate();
    // A Stat doesn't store which one it is: its position in the owner's array is the value of the
    // enum.
    const auto stat = static_cast<UnitStat>(this - owner->stats.data());
    if (owner->nextProperties)
        (*owner->nextProperties)[stat].ForceSetBaseValue(value());
    else
        owner->nextValues->Set(stat, value());
    Announce();
}

void UnitPropertyData::ClearAllModifiers()
{
    for (Stat& stat : stats)
        if (&stat != &(*this)[UnitStat::scale]) stat.ClearAllModifiers();
}

void UnitPropertyData::Refresh()
{
    for (Stat& stat : stats)
        if (&stat != &(*this)[UnitStat::scale]) stat.Refresh();
}
