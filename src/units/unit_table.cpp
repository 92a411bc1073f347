#include "units/unit_table.h"

#include "abilities/ability_table.h"
#include "core/env.h"
#include "units/unit_scheme.h"

DEFINE_CLASS(UnitTable)

UnitReference* UnitTable::Find(const std::string& model, int star)
{
    return i->FindReference([&](const UnitReference& unit) { return unit.star == star && unit.model == model; });
}

UnitReference* UnitTable::GetReferenceToAllocate(const UnitSnapshot& snapshot) const
{
    if (UnitReference* kind = Find(snapshot.model, snapshot.star)) return kind;
    // A later version may give a model other stars. Rows without one are only parents.
    return FindReference(
        [&](const UnitReference& unit) { return !unit.model.empty() && unit.model == snapshot.model; });
}

void UnitTable::RefreshNewMark()
{
    newMark.Refresh();
}

UnitSnapshot::UnitSnapshot(const UnitReference& reference)
    : InstanceSnapshot(reference), model(reference.model), guid(Get::GUID()), star(reference.star), equip(6, "None"),
      is_writable(true), faction_name(reference.attribute.faction())
{
    is_new = true;
}

void UnitReference::SubInitializeData(const UnitScheme& scheme)
{
    const auto leveling = [](float base, float upgrading, float leveling) {
        return LevelingFloat(base, upgrading, 0, leveling, 0);
    };

    model = scheme.model;
    figureModel = scheme.__figure();
    figureScale = scheme.__figure_scale();
    order = scheme.__order();
    star = scheme.__star();
    isDefault = scheme.__is_default();
    isPotential = scheme.__is_potential();
    isInitial = scheme.__is_initial();
    initialLevel = scheme.__initial_level();
    initialDeckSID = scheme.__initial_deck_SID();
    initialDeckSlotIndex = scheme.__initial_deck_slot_index();

    attribute.Set(scheme.__attribute_faction());
    attribute.Set(scheme.__attribute_rarity());
    attribute.Set(scheme.__attribute_rank());
    attribute.Set(scheme.__attribute_category());
    attribute.Set(scheme.__attribute_move_type());
    attribute.Set(scheme.__attribute_speed());
    attribute.Set(scheme.__attribute_size());
    attribute.Set(scheme.__attribute_form());
    attribute.Set(scheme.__attribute_attack_type());
    attribute.Set(scheme.__attribute_role());
    attribute.Set(scheme.__attribute_race());
    attribute.Set(scheme.__attribute_force());

    vision = scheme.__vision();
    speed = {scheme.__speed_movement(), scheme.__speed_rotation()};
    motion.idle = {scheme.__motion_idle_state(), scheme.__motion_idle_duration(), MotionAbilityType::Self,
                   PivotName::ORIGIN};
    motion.move = {scheme.__motion_move_state(),
                   scheme.__motion_move_duration(),
                   MotionAbilityType::Self,
                   PivotName::ORIGIN,
                   scheme.__motion_move_type(),
                   scheme.__motion_move_speed_factor_movement(),
                   scheme.__motion_move_speed_factor_rotation()};
    recovery = scheme.__recovery();

    power = leveling(scheme.__power_base(), scheme.__power_upgrading(), scheme.__power_leveling());
    attackPowerFactor = scheme.__attack_power_factor();
    skillPowerFactor = scheme.__skill_power_factor();
    penetration =
        leveling(scheme.__penetration_base(), scheme.__penetration_upgrading(), scheme.__penetration_leveling());
    critical.Reset(scheme.__critical_chance(), scheme.__critical_factor(), scheme.__critical_bonus());
    aggression = scheme.__aggression();
    boost.Reset({CONTEXTUAL_BOOST_VALUES});
    // The table has no columns for skill hits: they pay like hits.
    const Regeneration::Data hit(scheme.__regeneration_hit_factor(), scheme.__regeneration_hit_bonus());
    regeneration.Reset({scheme.__regeneration_live_factor(), scheme.__regeneration_live_bonus()}, hit,
                       {scheme.__regeneration_kill_factor(), scheme.__regeneration_kill_bonus()}, hit);
    health = leveling(scheme.__health_base(), scheme.__health_upgrading(), scheme.__health_leveling());
    defence = leveling(scheme.__defence_base(), scheme.__defence_upgrading(), scheme.__defence_leveling());
    block.Reset(scheme.__block_chance(), scheme.__block_factor(), scheme.__block_bonus());
    resistance.Reset({CONTEXTUAL_RESISTANCE_VALUES});

    abilityAttack = scheme.__ability_attack();
    abilityAttackSpecial = scheme.__ability_attack_special();
    abilitySkill = scheme.__ability_skill();
    abilitySkillSpecial = scheme.__ability_skill_special();
    abilityCounterSelfDamaged = scheme.__ability_counter_self_damaged();
    abilityCounterSelfRetired = scheme.__ability_counter_self_retired();
    abilityHookAllyDamaged = scheme.__ability_hook_ally_damaged();
    abilityHookAllyRetired = scheme.__ability_hook_ally_retired();
    abilityHookEnemyDamaged = scheme.__ability_hook_enemy_damaged();
    abilityHookEnemyRetired = scheme.__ability_hook_enemy_retired();
    abilityAuraLive = scheme.__ability_aura_live();
    abilityAuraIdle = scheme.__ability_aura_idle();
    abilityAuraMove = scheme.__ability_aura_move();
    baseExp = scheme.__base_exp();
}

UnitFigureReference* UnitReference::figure() const
{
    if (!_figure) _figure = UnitFigureTable::Find(figureModel);
    return _figure;
}

float UnitReference::scale() const
{
    return figure() ? figure()->prefab.scale * figureScale : 0;
}

const UnitReferenceDisplayData& UnitReference::display() const
{
    if (!_display) _display = std::make_unique<UnitReferenceDisplayData>(*this);
    return *_display;
}

UnitReferenceDisplayData::UnitReferenceDisplayData(const UnitReference& reference)
{
    const auto main = [](const std::string& ability) {
        const AbilityReference* found = AbilityTable::Find(ability);
        return found ? found->main : AbilityTargetModel();
    };
    property.Add("_Power_Attack", [&reference, main](std::string_view format) {
        const float power = reference.power.baseValue() * reference.attackPowerFactor;
        return ToText(power * main(reference.abilityAttack).power.casterBase, format);
    });
    property.Add("_Power_Skill", [&reference, main](std::string_view format) {
        const float power = reference.power.baseValue() * reference.skillPowerFactor;
        return ToText(power * main(reference.abilitySkill).power.casterBase, format);
    });
    property.Add("Health",
                 [&reference](std::string_view format) { return ToText(reference.health.baseValue(), format); });
    property.Add("Attack_Main_Range", [&reference, main](std::string_view format) {
        return ToText(main(reference.abilityAttack).range.max, format);
    });
}

std::string UnitReference::ToString() const
{
    return FormatText("<color=#FFFFFF>{0}</color> => star: {1}\n<color=#586e75>{2}</color>", MID, star,
                      attribute.ToString());
}
