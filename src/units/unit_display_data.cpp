/*
 * Computes the numbers that unit screens show and lists them in two tables. Each entry pairs a key
 * with a plain function from unit to float, so ToText computes the value anew on each call. Most
 * entries read one stat from `finalized` through the template Final. The others are lambdas that
 * combine stats with an ability, guard against a unit without an attack, or shift the number for
 * display.
 */
#include "units/unit_display_data.h"

#include "abilities/ability.h"
#include "units/unit.h"

float UnitBattleData::AttackPowerEvaluated() const
{
    if (!unit.ability.attack) return 0;
    return (*this)[UnitStat::power] * (*this)[UnitStat::attack_power_factor] * (boost(ContextualFactor::all) + 1) *
           unit.ability.attack->main.power.casterBase;
}

// Takes the caster base from the skill's splash part, not its main part, and therefore also
// multiplies by the splash factor.
float UnitBattleData::SkillPowerEvaluated() const
{
    if (!unit.ability.skill) return 0;
    return (*this)[UnitStat::power] * (*this)[UnitStat::skill_power_factor] *
           (*this)[UnitStat::skill_splash_power_factor] * (boost(ContextualFactor::all) + 1) *
           unit.ability.skill->splash.power.casterBase;
}

// Leaves out the power factors and boosts. Without an attack the result is the bare power, whereas
// AttackPowerEvaluated returns 0.
float UnitBattleData::ToBasePower() const
{
    return (*this)[UnitStat::power] * (unit.ability.attack ? unit.ability.attack->main.power.casterBase : 1);
}

// The stat is a template argument because `value` is a plain function pointer, which can't carry
// captured data.
template <UnitStat stat>
static float Final(const Unit& unit)
{
    return unit.data.finalized[stat];
}

const std::vector<UnitDisplayProperty> UnitDisplayData::property_short = {
    {"_Power_Attack", [](const Unit& unit) { return unit.AttackPowerEvaluated(); }},
    {"_Power_Skill", [](const Unit& unit) { return unit.SkillPowerEvaluated(); }},
    {"Health", Final<UnitStat::health>},
    {"Attack_Main_Range",
     [](const Unit& unit) { return unit.ability.attack ? unit.ability.attack->main.range.max : 0; }},
    {"Speed", Final<UnitStat::speed>},
};

// The skill power factor is neutral at 1, so 1 is subtracted to show only the gain: 1.25 becomes
// 0.25.
const std::vector<UnitDisplayProperty> UnitDisplayData::property_long = {
    {"Power", Final<UnitStat::power>},
    {"Boost_All", Final<UnitStat::boost_all>},
    {"Critical_Chance", Final<UnitStat::critical_chance>},
    {"Critical_Factor", Final<UnitStat::critical_factor>},
    {"Critical_Bonus", Final<UnitStat::critical_bonus>},
    {"Skill_Power_Factor", [](const Unit& unit) { return unit.data.finalized[UnitStat::skill_power_factor] - 1; }},
    {"Skill_Cooltime_Reduction", Final<UnitStat::skill_cooltime_reduction>},
    {"Boost_Uber", Final<UnitStat::boost_to_uber>},
    {"Boost_Berserked", Final<UnitStat::boost_to_berserked>},
    {"Boost_Burning", Final<UnitStat::boost_to_burning>},
    {"Boost_Chilling", Final<UnitStat::boost_to_chilling>},
    {"Boost_Frozen", Final<UnitStat::boost_to_frozen>},
    {"Boost_Panicked", Final<UnitStat::boost_to_panicked>},
    {"Boost_Poisoned", Final<UnitStat::boost_to_poisoned>},
    {"Boost_Silent", Final<UnitStat::boost_to_silent>},
    {"Boost_Slowed", Final<UnitStat::boost_to_slowed>},
    {"Boost_Stonized", Final<UnitStat::boost_to_stonized>},
    {"Boost_Stunned", Final<UnitStat::boost_to_stunned>},
    {"Boost_Taunted", Final<UnitStat::boost_to_taunted>},
    {"Regeneration_Skill_Hit_Factor", Final<UnitStat::regeneration_skill_hit_factor>},
    {"Regeneration_Skill_Hit_Bonus", Final<UnitStat::regeneration_skill_hit_bonus>},
    {"Regeneration_Kill_Factor", Final<UnitStat::regeneration_kill_factor>},
    {"Regeneration_Kill_Bonus", Final<UnitStat::regeneration_kill_bonus>},
    {"Regeneration_Live_Factor", Final<UnitStat::regeneration_live_factor>},
    {"Regeneration_Live_Bonus", Final<UnitStat::regeneration_live_bonus>},
    {"Resistance_All", Final<UnitStat::resistance_all>},
    {"Resistance_Uber", Final<UnitStat::resistance_to_uber>},
};

// The leading `::` is needed because the member's own name hides the free function ToText.
std::string UnitDisplayProperty::ToText(const Unit& unit, std::string_view format) const
{
    return ::ToText(value(unit), format);
}
