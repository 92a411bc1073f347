/*
 * Finds the value that a UnitEffectProperty changes, and adds modifiers to it or removes them. For
 * a unit, the property first goes through ToUnitStat(); if it stands for no stat, ToCondition()
 * looks for a flag of the unit. A faction has a short list of its own. Adding and removing share
 * these lookups, so a modifier is found again under the same property and target. The boosts and
 * resistances are translated by arithmetic on enum values, which the assertions below secure at
 * compile time. The last functions write the number of a modifier as text.
 */
#include "units/value_modifier_extension.h"

#include "core/format.h"
#include "core/type_parsing.h"
#include "units/conditions.h"
#include "units/unit.h"
#include "units/unit_faction.h"

#include <algorithm>

// Returns whether the entries from `first` on are named after all ContextualFactors, in the same order. For `burning`
// it accepts names such as ResistanceBurning and boost_to_burning.
template <class Enum>
static constexpr bool FollowFactors(Enum first, std::string_view prefix)
{
    for (const auto& [factor, value] : EnumList<ContextualFactor>()) {
        std::string_view name = EnumName(static_cast<Enum>(static_cast<int>(first) + static_cast<int>(value)));
        if (!name.starts_with(prefix)) return false;
        name.remove_prefix(prefix.size());
        if (name.starts_with("to_")) name.remove_prefix(3);
        // In ASCII, `| 32` makes a capital letter small: B is 66 and b is 98. Small letters stay
        // as they are, so the names of both enums pass.
        if ((name[0] | 32) != factor[0] || name.substr(1) != factor.substr(1)) return false;
    }
    return true;
}
// ToUnitStat() counts from the first entry of each group. If an entry were missing or moved, the
// build stops here; otherwise the effects would silently change the wrong stat.
static_assert(FollowFactors(UnitEffectProperty::ResistanceAll, "Resistance") &&
                  FollowFactors(UnitEffectProperty::BoostAll, "Boost"),
              "UnitEffectProperty needs a Resistance… and a Boost… for each ContextualFactor, in the same order");
// UnitBattleData needs this order as well: its boost() and resistance() add a factor to the first
// stat of the group.
static_assert(FollowFactors(UnitStat::resistance_all, "resistance_") && FollowFactors(UnitStat::boost_all, "boost_"),
              "UnitStat needs a resistance and a boost for each ContextualFactor, in the same order");

// Returns the stat that a property stands for, if any.
static std::optional<UnitStat> ToUnitStat(UnitEffectProperty property)
{
    using enum UnitEffectProperty;
    // Returns how far the property is from the first one of its group. BoostFire is 2 behind
    // BoostAll, which makes it ContextualFactor::fire, and boost_all + fire is boost_fire.
    const auto kind = [&](UnitEffectProperty first) {
        return static_cast<ContextualFactor>(static_cast<int>(property) - static_cast<int>(first));
    };
    // `boss` is the last factor. If you add one after it, move the upper ends of both ranges, and
    // also the one for resistances in UnitBattleData::operator[].
    if (property >= ResistanceAll && property <= ResistanceBoss) return UnitStat::resistance_all + kind(ResistanceAll);
    if (property >= BoostAll && property <= BoostBoss) return UnitStat::boost_all + kind(BoostAll);
    switch (property) {
    case PowerBase: return UnitStat::power;
    case PenetrationBase: return UnitStat::penetration;
    // Two properties lead to health, so their modifiers meet in the same stat.
    case HealthBase:
    case BoostHealth: return UnitStat::health;
    case DefenceBase: return UnitStat::defence;
    case SpeedFactor: return UnitStat::speed;
    case VisionRange: return UnitStat::vision;
    case RegenerationFactor: return UnitStat::regeneration_live_factor;
    case RegenerationBonus: return UnitStat::regeneration_live_bonus;
    case DrainOnHitFactor: return UnitStat::regeneration_hit_factor;
    case DrainOnHitBonus: return UnitStat::regeneration_hit_bonus;
    case DrainOnKillFactor: return UnitStat::regeneration_kill_factor;
    case DrainOnKillBonus: return UnitStat::regeneration_kill_bonus;
    case DrainOnSkillHitFactor: return UnitStat::regeneration_skill_hit_factor;
    case DrainOnSkillHitBonus: return UnitStat::regeneration_skill_hit_bonus;
    case CriticalChance: return UnitStat::critical_chance;
    case CriticalFactor: return UnitStat::critical_factor;
    case CriticalBonus: return UnitStat::critical_bonus;
    case Aggression: return UnitStat::aggression;
    case BlockChance: return UnitStat::block_chance;
    case BlockFactor: return UnitStat::block_factor;
    case BlockBonus: return UnitStat::block_bonus;
    case AttackPower: return UnitStat::attack_power_factor;
    case AttackCastSpeed: return UnitStat::attack_speed_factor;
    case AttackCriticalChance: return UnitStat::attack_critical_chance;
    case AttackCriticalFactor: return UnitStat::attack_critical_factor;
    case AttackCriticalBonus: return UnitStat::attack_critical_bonus;
    case AttackSplashRadius: return UnitStat::attack_splash_radius_factor;
    case AttackSplashPower: return UnitStat::attack_splash_power_factor;
    case SkillPower: return UnitStat::skill_power_factor;
    case SkillCastSpeed: return UnitStat::skill_speed_factor;
    case SkillCriticalChance: return UnitStat::skill_critical_chance;
    case SkillCriticalFactor: return UnitStat::skill_critical_factor;
    case SkillCriticalBonus: return UnitStat::skill_critical_bonus;
    case SkillSplashRadius: return UnitStat::skill_splash_radius_factor;
    case SkillSplashPower: return UnitStat::skill_splash_power_factor;
    case SkillCooltimeReduction: return UnitStat::skill_cooltime_reduction;
    case SkillCooltimeReductionOnHit: return UnitStat::skill_cooltime_reduction_on_hit;
    case SkillCooltimeReductionOnKill: return UnitStat::skill_cooltime_reduction_on_kill;
    // No stat: ToModifiableUnitValue() then tries the flags.
    default: return {};
    }
}

// The two flags about casting are plain members of the unit and are checked by hand. For the
// others, the list of conditions knows which property sets which flag. Returns null if nothing
// fits.
static ModifiableValue* ToCondition(UnitEffectProperty property, Unit& unit)
{
    if (property == UnitEffectProperty::SetAutoCaster) return &unit.hasAutoCastEquip;
    if (property == UnitEffectProperty::SetChainCaster) return &unit.canSkillCooltimeResetOnKill;
    const auto found = std::ranges::find(Condition::list, property, &Condition::property);
    return found == Condition::list.end() ? nullptr : &found->Flag(unit);
}

// The step in `data` only matters for stats: `managed` and `buffed` each have their own. Flags
// belong to the unit, so both steps lead to the same flag.
ModifiableValue* ValueModifierExtension::ToModifiableUnitValue(UnitEffectProperty property, UnitPropertyData& data)
{
    if (const auto stat = ToUnitStat(property)) return &data[*stat];
    return ToCondition(property, data.unit);
}

ModifiableValue* ValueModifierExtension::ToModifiableFactionValue(UnitEffectProperty property, UnitFaction& faction)
{
    using enum UnitEffectProperty;
    // SetAutoCaster also exists for units, where it leads to hasAutoCastEquip. The target decides
    // which of the two is meant. Stats such as AttackPower have no counterpart in a faction and
    // give null.
    switch (property) {
    case SetAutoCaster: return &faction.isAutoCaster;
    case EnergyBase: return &faction.sharedEnergyMax;
    case EnergyRegenerationBonus: return &faction.sharedEnergyRestorationBonus;
    case EnergyRegenerationFactor: return &faction.sharedEnergyRestorationFactor;
    case GoldFactor: return &faction.goldRewardFactor;
    case ChestChance: return &faction.chestChance;
    default: return nullptr;
    }
}

// Returns false if the property has no value in this unit; otherwise the value itself decides,
// with `isDuplicable`, and its answer is passed on.
bool ValueModifierExtension::AddModifier(UnitPropertyData& data, UnitEffectProperty property,
                                         const std::shared_ptr<ValueModifier>& modifier, bool isDuplicable)
{
    ModifiableValue* value = ToModifiableUnitValue(property, data);
    return value && value->AddModifier(modifier, isDuplicable);
}
bool ValueModifierExtension::AddModifier(UnitFaction& faction, UnitEffectProperty property,
                                         const std::shared_ptr<ValueModifier>& modifier, bool isDuplicable)
{
    ModifiableValue* value = ToModifiableFactionValue(property, faction);
    return value && value->AddModifier(modifier, isDuplicable);
}
// Pass the same step as for adding: a modifier added to a stat in `buffed` isn't found in
// `managed`.
bool ValueModifierExtension::RemoveModifier(UnitPropertyData& data, UnitEffectProperty property,
                                            const std::shared_ptr<ValueModifier>& modifier)
{
    ModifiableValue* value = ToModifiableUnitValue(property, data);
    return value && value->RemoveModifier(modifier);
}
bool ValueModifierExtension::RemoveModifier(UnitFaction& faction, UnitEffectProperty property,
                                            const std::shared_ptr<ValueModifier>& modifier)
{
    ModifiableValue* value = ToModifiableFactionValue(property, faction);
    return value && value->RemoveModifier(modifier);
}

std::string ValueModifierExtension::ToValueText(float value, std::string_view format)
{
    // A blank format means that no number is wanted.
    if (TrimWhiteSpace(format).empty()) return {};
    // "M" shows a share as a percentage without the sign: 0.25 becomes 25.
    return format == "M" ? ToText(value * 100, "N0") : ToText(value, format);
}

std::string ValueModifierExtension::ToValueText(std::string_view value, std::string_view format)
{
    return ToValueText(StringAndGenericTypeExchangeExtension::ToType<float>(value), format);
}

std::string ValueModifierExtension::ToValueText(const ValueModifier& modifier, UnitEffectProperty property)
{
    // This goes by the order of UnitEffectProperty: entries from SetInvulnerable up to the one
    // before PowerBase get no number. Where you insert a new entry decides whether it has a text.
    if (property >= UnitEffectProperty::SetInvulnerable && property < UnitEffectProperty::PowerBase) return {};
    const std::string_view name = EnumName(property);
    // The name decides the format: CriticalBonus is shown as a plain number, CriticalFactor as a
    // percentage. Renaming an entry can therefore change its text. The two cooltime reductions are
    // plain numbers too, but their names have neither ending, so they are listed.
    const bool isNumber = name.ends_with("Base") || name.ends_with("Bonus") ||
                          property == UnitEffectProperty::SkillCooltimeReductionOnHit ||
                          property == UnitEffectProperty::SkillCooltimeReductionOnKill;
    return ToValueText(modifier.data, isNumber ? "F0" : "P0");
}
