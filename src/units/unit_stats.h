// The stats of a unit, such as its power and health. Each stat is calculated in three steps:
//
//   unit.data.managed[UnitStat::power]      with grade, level, items and passive effects
//   unit.data.buffed[UnitStat::power]       with buffs as well
//   unit.data.finalized[UnitStat::power]    the result, a plain float for the rules of battles
//
// A change in one step updates the later steps immediately.
#pragma once

#include "core/modifiable_value.h"
#include "units/unit_sub_class.h"
#include "units/value_boosters.h"

#include <array>

// No rule uses attack_speed_factor, skill_speed_factor and minion_count_bonus: `speed` speeds up all that a unit does.
ENUM(UnitStat, power, penetration, health, defence, scale, vision, speed, recovery, regeneration_live_factor,
     regeneration_live_bonus, regeneration_hit_factor, regeneration_hit_bonus, regeneration_kill_factor,
     regeneration_kill_bonus, regeneration_skill_hit_factor, regeneration_skill_hit_bonus, critical_chance,
     critical_factor, critical_bonus, aggression, boost_all, boost_physical, boost_fire, boost_ice, boost_lightning,
     boost_earth, boost_light, boost_dark, boost_to_weak, boost_to_weaken, boost_to_slowed, boost_to_entangled,
     boost_to_stunned, boost_to_stopped, boost_to_stonized, boost_to_bleeding, boost_to_burning, boost_to_chilling,
     boost_to_frozen, boost_to_shocked, boost_to_poisoned, boost_to_sentenced, boost_to_blind, boost_to_silent,
     boost_to_attracted, boost_to_panicked, boost_to_confused, boost_to_berserked, boost_to_possessed, boost_to_taunted,
     boost_to_teleport, boost_to_summon, boost_to_kidnapped, boost_to_revive, boost_to_minion, boost_to_uber,
     boost_to_hero, boost_to_elite, boost_to_champion, boost_to_boss, block_chance, block_factor, block_bonus,
     resistance_all, resistance_physical, resistance_fire, resistance_ice, resistance_lightning, resistance_earth,
     resistance_light, resistance_dark, resistance_to_weak, resistance_to_weaken, resistance_to_slowed,
     resistance_to_entangled, resistance_to_stunned, resistance_to_stopped, resistance_to_stonized,
     resistance_to_bleeding, resistance_to_burning, resistance_to_chilling, resistance_to_frozen, resistance_to_shocked,
     resistance_to_poisoned, resistance_to_sentenced, resistance_to_blind, resistance_to_silent,
     resistance_to_attracted, resistance_to_panicked, resistance_to_confused, resistance_to_berserked,
     resistance_to_possessed, resistance_to_taunted, resistance_to_teleport, resistance_to_summon,
     resistance_to_kidnapped, resistance_to_revive, resistance_to_minion, resistance_to_uber, resistance_to_hero,
     resistance_to_elite, resistance_to_champion, resistance_to_boss, attack_power_factor, attack_speed_factor,
     attack_critical_chance, attack_critical_factor, attack_critical_bonus, attack_splash_radius_factor,
     attack_splash_power_factor, skill_power_factor, skill_speed_factor, skill_critical_chance, skill_critical_factor,
     skill_critical_bonus, skill_splash_radius_factor, skill_splash_power_factor, skill_cooltime_reduction,
     skill_cooltime_reduction_on_hit, skill_cooltime_reduction_on_kill, minion_count_bonus)

inline constexpr int unitStatCount = static_cast<int>(EnumList<UnitStat>().size());

// Returns the boost or resistance of one kind: UnitStat::boost_all + ContextualFactor::fire is UnitStat::boost_fire.
constexpr UnitStat operator+(UnitStat all, ContextualFactor factor)
{
    return static_cast<UnitStat>(static_cast<int>(all) + static_cast<int>(factor));
}

// The last of the three steps, `finalized`: the values that the rules of battles read.
class UnitBattleData : public UnitSubClass {
public:
    using UnitSubClass::UnitSubClass;

    // Returns a stat. Speed and resistances are limited to the ranges in the battle settings.
    float operator[](UnitStat stat) const;
    float boost(ContextualFactor factor) const { return (*this)[UnitStat::boost_all + factor]; }
    float resistance(ContextualFactor factor) const { return (*this)[UnitStat::resistance_all + factor]; }
    ContextualValueBooster boost() const { return Contextual(UnitStat::boost_all); }
    ContextualValueBooster resistance() const { return Contextual(UnitStat::resistance_all); }
    ConditionalValueBooster critical() const { return Conditional(UnitStat::critical_chance); }
    ConditionalValueBooster block() const { return Conditional(UnitStat::block_chance); }
    ConditionalValueBooster attack_critical() const { return Conditional(UnitStat::attack_critical_chance); }
    ConditionalValueBooster skill_critical() const { return Conditional(UnitStat::skill_critical_chance); }

    Event<UnitStat> onChange; // raised with the stat that has changed

    // Return the power of one hit of the attack or the skill, as screens show it; 0 if the unit has no such ability.
    float AttackPowerEvaluated() const;
    float SkillPowerEvaluated() const;
    float ToBasePower() const; // power of one hit of the attack without any factors
    // Returns the unit's battle score, by which screens compare units.
    float ToBattleScore() const { return ToOffenceScore() + ToDefenceScore(); }
    float ToOffenceScore() const { return AttackPowerEvaluated() + SkillPowerEvaluated(); }
    float ToDefenceScore() const;

    void Set(UnitStat stat, float value)
    {
        float& field = values[static_cast<int>(stat)];
        if (field == value) return;
        field = value;
        onChange.Raise(stat);
    }

private:
    // Return several consecutive stats as one object, beginning with the given stat.
    ConditionalValueBooster Conditional(UnitStat chance) const;
    ContextualValueBooster Contextual(UnitStat all) const;

    std::array<float, unitStatCount> values{};
};

// The stats in one of the two earlier steps, `managed` or `buffed`. Here each stat has a base value, which modifiers
// change.
class UnitPropertyData : public UnitSubClass {
public:
    class Stat final : public ModifiableFloat {
    public:
        void Refresh() override;

    private:
        friend class UnitPropertyData;
        UnitPropertyData* owner = nullptr;
    };

    // Whenever a stat is recalculated, its value goes to the step `next`: as the base value of the same stat or, if
    // `next` is the last step, as the final value.
    UnitPropertyData(Unit& unit, UnitPropertyData& next) : UnitPropertyData(unit, &next, nullptr) {}
    UnitPropertyData(Unit& unit, UnitBattleData& next) : UnitPropertyData(unit, nullptr, &next) {}

    Stat& operator[](UnitStat stat) { return stats[static_cast<int>(stat)]; }
    const Stat& operator[](UnitStat stat) const { return stats[static_cast<int>(stat)]; }

    // Both functions skip `scale`, which nothing modifies.
    void ClearAllModifiers();
    void Refresh();

private:
    UnitPropertyData(Unit& unit, UnitPropertyData* nextProperties, UnitBattleData* nextValues);

    UnitPropertyData* const nextProperties;
    UnitBattleData* const nextValues;
    std::array<Stat, unitStatCount> stats;
};
