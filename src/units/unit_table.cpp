/*
 * Turns rows of the unit table into definitions, finds them by model and stars, and prepares their
 * texts for screens. SubInitializeData() copies all values out of a row once. The figure and the
 * display data are only created when somebody first asks for them, and then kept. For a saved
 * unit, GetReferenceToAllocate() chooses the definition; for a new one, the constructor of
 * UnitSnapshot takes the opposite way, from a definition to a state that can be saved.
 */
#include "units/unit_table.h"

#include "abilities/ability_table.h"
#include "core/env.h"

DEFINE_CLASS(UnitTable)

UnitReference* UnitTable::Find(const std::string& model, int star)
{
    // The stars come first because comparing two numbers is cheap and often spares the comparison
    // of the strings.
    return i->FindReference([&](const UnitReference& unit) { return unit.star == star && unit.model == model; });
}

UnitReference* UnitTable::Find(const std::string& model)
{
    if (model.empty()) return nullptr; // such rows only exist for others to inherit from
    return i->FindReference([&](const UnitReference& unit) { return unit.model == model; });
}

UnitReference* UnitTable::GetReferenceToAllocate(const UnitSnapshot& snapshot) const
{
    UnitReference* kind = Find(snapshot.model, snapshot.star);
    // A unit saved with 3 stars gets the 4-star definition if that is the only one its model still
    // has. The result is null if the model is gone altogether.
    return kind ? kind : Find(snapshot.model); // an update may have changed the number of stars
}

void UnitTable::RefreshNewMark()
{
    newMark.Refresh();
}

// The new GUID keeps two units of the same definition apart, since GetSID() joins only the model
// and the GUID.
UnitSnapshot::UnitSnapshot(const UnitReference& reference)
    : InstanceSnapshot(reference), model(reference.model), guid(Get::GUID()), star(reference.star), equip(6, "None"),
      is_writable(true), faction_name(reference.attribute.faction())
{
    // This member belongs to the base class, so the initializer list above can't set it.
    is_new = true;
}

void UnitReference::SubInitializeData(const InstanceScheme& row)
{
    // The table has columns for three of the five numbers of a LevelingFloat; the other two stay
    // 0.
    const auto leveling = [](float base, float upgrading, float leveling) {
        return LevelingFloat(base, upgrading, 0, leveling, 0);
    };

    // Own() ignores the row's parents, so that a row never inherits their names.
    model = row.Own("model");
    // Takes the cells as text, without parsing them, so that an empty one is allowed: the model
    // Knight without its own star and rarity gives Knight, three underscores and the rank. The
    // pattern must stay the same as in UnitScheme::GetMID().
    MID = FormatText("{0}_{1}_{2}_{3}", model, row.Own("star").text, row.Own("attribute_rarity").text,
                     row.Own("attribute_rank").text);
    figureModel = row["figure"];
    figureScale = row["figure_scale"];
    isDefault = row["is_default"];
    isPotential = row["is_potential"];
    isInitial = row["is_initial"];
    initialLevel = row["initial_level"];
    initialDeckSID = row["initial_deck_SID"];
    initialDeckSlotIndex = row["initial_deck_slot_index"];

    // Set() isn't told which attribute it gets: the type in As<> decides that. A wrong type here
    // would set another attribute instead of this one.
    attribute.Set(row["attribute_faction"].As<UnitFactionName>());
    attribute.Set(row["attribute_rarity"].As<Rarity>());
    attribute.Set(row["attribute_rank"].As<UnitRankName>());
    attribute.Set(row["attribute_category"].As<UnitCategoryName>());
    attribute.Set(row["attribute_move_type"].As<UnitMoveTypeName>());
    attribute.Set(row["attribute_speed"].As<UnitSpeedName>());
    attribute.Set(row["attribute_size"].As<UnitSizeName>());
    attribute.Set(row["attribute_form"].As<UnitFormName>());
    attribute.Set(row["attribute_attack_type"].As<UnitAttackTypeName>());
    attribute.Set(row["attribute_role"].As<UnitRoleName>());
    attribute.Set(row["attribute_race"].As<UnitRaceName>());
    attribute.Set(row["attribute_force"].As<UnitForceName>());

    speed = {row["speed_movement"], row["speed_rotation"]};
    motion.idle = {row["motion_idle_state"], row["motion_idle_duration"], MotionAbilityType::Self, PivotName::ORIGIN};
    motion.move = {row["motion_move_state"],
                   row["motion_move_duration"],
                   MotionAbilityType::Self,
                   PivotName::ORIGIN,
                   row["motion_move_type"],
                   row["motion_move_speed_factor_movement"],
                   row["motion_move_speed_factor_rotation"]};

    power = leveling(row["power_base"], row["power_upgrading"], row["power_leveling"]);
    attackPowerFactor = row["attack_power_factor"];
    skillPowerFactor = row["skill_power_factor"];
    penetration = leveling(row["penetration_base"], row["penetration_upgrading"], row["penetration_leveling"]);
    critical.Reset(row["critical_chance"], row["critical_factor"], row["critical_bonus"]);
    // Reads one column for each ContextualFactor, and so does `resistance` below. A new factor
    // therefore needs a column in both groups.
    boost.Reset(row, "contextual_boost");
    // Hits of skills heal the unit by `hit` and again by `skillHit`. The table has no columns for `skillHit`: it gets
    // the values of `hit`.
    const Regeneration::Data hit(row["regeneration_hit_factor"], row["regeneration_hit_bonus"]);
    // The order is live, hit, kill, skillHit. All four have the same form, so the compiler doesn't
    // notice if two of them are swapped.
    regeneration.Reset({row["regeneration_live_factor"], row["regeneration_live_bonus"]}, hit,
                       {row["regeneration_kill_factor"], row["regeneration_kill_bonus"]}, hit);
    health = leveling(row["health_base"], row["health_upgrading"], row["health_leveling"]);
    defence = leveling(row["defence_base"], row["defence_upgrading"], row["defence_leveling"]);
    block.Reset(row["block_chance"], row["block_factor"], row["block_bonus"]);
    resistance.Reset(row, "contextual_resistance");

    // Abilities are kept by name here. The display data looks the attack and the skill up in the
    // AbilityTable each time it makes a text.
    abilityAttack = row["ability_attack"];
    abilityAttackSpecial = row["ability_attack_special"];
    abilitySkill = row["ability_skill"];
    abilitySkillSpecial = row["ability_skill_special"];
    abilityCounterSelfDamaged = row["ability_counter_self_damaged"];
    abilityCounterSelfRetired = row["ability_counter_self_retired"];
    abilityHookAllyDamaged = row["ability_hook_ally_damaged"];
    abilityHookAllyRetired = row["ability_hook_ally_retired"];
    abilityHookEnemyDamaged = row["ability_hook_enemy_damaged"];
    abilityHookEnemyRetired = row["ability_hook_enemy_retired"];
    abilityAuraLive = row["ability_aura_live"];
    abilityAuraIdle = row["ability_aura_idle"];
    abilityAuraMove = row["ability_aura_move"];
    baseExp = row["base_exp"];
}

UnitFigureReference* UnitReference::figure() const
{
    // Only a figure that was found is kept. For an unknown name, each call searches again and
    // returns null, so callers have to check the result, as scale() does.
    if (!_figure) _figure = UnitFigureTable::Find(figureModel);
    return _figure;
}

float UnitReference::scale() const
{
    // A prefab scale of 1.5 and a figure scale of 2 in the row give 3.
    return figure() ? figure()->prefab.scale * figureScale : 0;
}

const UnitReferenceDisplayData& UnitReference::display() const
{
    // The display data refers back to this definition, which owns it, so the two end together.
    if (!_display) _display = std::make_unique<UnitReferenceDisplayData>(*this);
    return *_display;
}

// Registers one function for each text; the numbers are worked out when a function is called. The
// functions hold `main` as a copy, because the local variable is gone by then, but `reference` as
// a reference.
UnitReferenceDisplayData::UnitReferenceDisplayData(const UnitReference& reference)
{
    const auto main = [](const std::string& ability) {
        const AbilityReference* found = AbilityTable::Find(ability);
        // An unknown ability counts as a default AbilityTargetModel, so the texts then show its
        // default numbers.
        return found ? found->main : AbilityTargetModel();
    };
    property.Add("_Power_Attack", [&reference, main](std::string_view format) {
        // With a base power of 100, an attack factor of 1.5 and a caster base of 0.8, the text
        // shows 120.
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
