/*
 * Supplies a unit's stats with their base values. Power, penetration, health and defence grow with
 * the unit's grade and level, and each change is written into `managed`; the other base values
 * come straight from the definition. `managed` is built on `buffed`, and `buffed` on `finalized`.
 * The constructors connect the handlers, so Initialize can then push the starting values through
 * them.
 */
#include "units/unit_data_control.h"

#include "units/unit.h"

// --- UnitLevelingData

static constexpr std::pair<UnitStat, LevelingFloat UnitLevelingData::*> levelingStats[] = {
    {UnitStat::power, &UnitLevelingData::power},
    {UnitStat::penetration, &UnitLevelingData::penetration},
    {UnitStat::health, &UnitLevelingData::health},
    {UnitStat::defence, &UnitLevelingData::defence}};

UnitLevelingData::UnitLevelingData(Unit& unit)
    : UnitSubClass(unit), power(unit.reference->power), penetration(unit.reference->penetration),
      health(unit.reference->health), defence(unit.reference->defence)
{
    // Both handlers are bound to this object, so it must not move while the unit can raise these
    // events.
    unit.onGradeChange.Add(Bind<&UnitLevelingData::SetGrade>(this));
    unit.onLevelChange.Add(Bind<&UnitLevelingData::SetLevel>(this));
}

void UnitLevelingData::Initialize()
{
    // The events only report later changes, so the current grade and level are applied here once.
    SetGrade(unit.grade());
    SetLevel(unit.level());
}

void UnitLevelingData::SetGrade(int value)
{
    // `growing` points to a member, so one table serves all four stats. The same table links them
    // to `managed`, which keeps the two in step.
    for (const auto& [stat, growing] : levelingStats) (this->*growing).SetGrade(value);
}

void UnitLevelingData::SetLevel(int value)
{
    for (const auto& [stat, growing] : levelingStats) (this->*growing).SetLevel(value);
}

void UnitLevelingData::Refresh()
{
    for (const auto& [stat, growing] : levelingStats) (this->*growing).Refresh();
}

// --- UnitDataControl

UnitDataControl::UnitDataControl(Unit& unit)
    : UnitSubClass(unit), leveling(unit), managed(unit, buffed), buffed(unit, finalized), finalized(unit)
{
    // Only `buffed` is cleared on activation. Effects that were added to `managed`, such as the
    // abilities' passives, are not touched here.
    unit.onActivate.Add(Bind<&UnitPropertyData::ClearAllModifiers>(&buffed));
    // The handler keeps a reference to the stat's entry in `managed`, so that entry has to stay in
    // place as long as the handler is connected.
    for (const auto& [stat, growing] : levelingStats)
        (leveling.*growing).onChange.Add({&managed, [&base = managed[stat]](float value) {
                                              base.ForceSetBaseValue(value);
                                          }});
}

void UnitDataControl::Initialize()
{
    const UnitReference& definition = *unit.reference;
    // Writes the values to consecutive stats, starting at `first`. The lists below therefore
    // depend on the order of UnitStat: in the first one, the 1 goes to the stat two places after
    // `scale`. Inserting an enumerator in between would shift the values behind it.
    const auto set = [&](UnitStat first, std::initializer_list<float> values) {
        int place = static_cast<int>(first);
        for (float value : values) managed[static_cast<UnitStat>(place++)].ForceSetBaseValue(value);
    };
    const auto setFactors = [&](UnitStat all, const ContextualValueBooster& factors) {
        // The factor's own value is the offset, so the stats after `all` have to follow the
        // numbering of ContextualFactor.
        for (const auto& factor : EnumList<ContextualFactor>())
            managed[all + factor.value].ForceSetBaseValue(factors[factor.value]);
    };
    const Regeneration& regeneration = definition.regeneration;

    // The four growing stats reach `managed` through their onChange handlers, so they have no line
    // of their own below.
    leveling.Initialize();
    set(UnitStat::scale, {definition.scale(), definition.vision, 1, definition.recovery});
    set(UnitStat::regeneration_live_factor,
        {regeneration.live.factor(), regeneration.live.bonus(), regeneration.hit.factor(), regeneration.hit.bonus(),
         regeneration.kill.factor(), regeneration.kill.bonus(), regeneration.skillHit.factor(),
         regeneration.skillHit.bonus()});
    set(UnitStat::critical_chance, {definition.critical.chance(), definition.critical.factor(),
                                    definition.critical.bonus(), definition.aggression});
    setFactors(UnitStat::boost_all, definition.boost);
    set(UnitStat::block_chance, {definition.block.chance(), definition.block.factor(), definition.block.bonus()});
    // Laid out like the boosts: the factor with the value 2 is stored at `resistance_all + 2`.
    setFactors(UnitStat::resistance_all, definition.resistance);
    set(UnitStat::attack_power_factor, {definition.attackPowerFactor, 1, 0, 0, 0, 1, 1});
    set(UnitStat::skill_power_factor, {definition.skillPowerFactor, 1, 0, 0, 0, 1, 1, 0, 0, 0, 0});
}
