/*
 * Turns a row of the ability table into a definition: motions, the two parts that hit, modifiers,
 * projectile and effects. The order matters in one place: the main part is read before the splash,
 * whose power is computed from it. TakeTarget reads the target columns of both parts, told apart
 * by a prefix. A live ability is tied to its caster through a snapshot, which takes the model from
 * the definition.
 */
#include "abilities/ability_table.h"

#include "core/collections.h"

DEFINE_CLASS(AbilityTable)

std::vector<AbilityReference*> AbilityTable::ToAbilityModelList(const std::vector<std::string>& MIDs)
{
    std::vector<AbilityReference*> list;
    for (const std::string& MID : MIDs)
        if (AbilityReference* ability = Find(MID)) ListExtension::AddItem(list, ability);
    return list;
}

// Reads which units one part of the ability hits, from the columns main_target_… or splash_target_….
static void TakeTarget(const InstanceScheme& row, const std::string& prefix, AbilityTargetModel& target)
{
    // One string serves all columns. Each call of `take` starts again from the prefix, so
    // "main_target_" and "relation" give "main_target_relation".
    std::string name;
    // The field's current value is the fallback. A row that leaves a column out thus keeps the
    // defaults of AbilityTargetModel, such as Enemy for `relation` and true for `isMinion`.
    const auto take = [&](const char* column, auto& field) { field = row[(name = prefix) += column].Or(field); };
    take("relation", target.relation);
    take("rarity", target.rarity);
    take("rank", target.rank);
    take("category", target.category);
    take("move_type", target.moveType);
    take("speed", target.speed);
    take("size", target.size);
    take("form", target.form);
    take("attack_type", target.attackType);
    take("role", target.role);
    take("race", target.race);
    take("force", target.force);
    take("is_self", target.isSelf);
    take("is_minion", target.isMinion);
    take("is_invisible", target.isInvisible);
    take("is_invulnerable", target.isInvulnerable);
    take("priority", target.priority);
    take("count_max", target.count);
}

void AbilityReference::SubInitializeData(const InstanceScheme& row)
{
    model = row.Own("model");
    icon = {row["icon_atlas"], row["icon_sprite"]};
    translation = {row["key_title"], row["key_description"]};
    costRequired = row["cost_required"];
    costConsumed = row["cost_consumed"];
    costConsumeState = row["cost_consume_state"];
    // The pivot is fixed to ORIGIN here and for the idle motion. Only the hit motion reads one
    // from the table.
    motion.move = {
        row["motion_move_state"],    row["motion_move_duration"], row["motion_move_ability"],       PivotName::ORIGIN,
        row["motion_move_movement"], row["motion_move_speed"],    row["motion_move_rotation_speed"]};
    motion.hit = {row["motion_hit_state"],         row["motion_hit_duration"],
                  row["motion_hit_ability"],       row["motion_hit_muzzle"].Or(PivotName::ORIGIN),
                  row["motion_hit_movement"],      row["motion_hit_speed"],
                  row["motion_hit_rotation_speed"]};
    motion.idle = {row["motion_idle_state"], row["motion_idle_duration"], row["motion_idle_ability"],
                   PivotName::ORIGIN};

    // The main part is a circle around the caster for each ability; no column changes that.
    main.origin = SearchOrigin::Self;
    main.area = SearchArea::Circular;
    main.isHeal = row["main_is_heal"];
    main.range = {row["main_range_min"], row["main_range_max"]};
    // The splash multiplies these values: a main `casterBase` of 2 and a splash share of 0.5 give
    // the splash 1. The stuck factor falls back to 1, so without one in the row the splash's own
    // stuck factor applies unchanged.
    main.power = {row["main_power_caster_base"], row["main_power_target_base"], row["main_stuck_factor"].Or(1.0f)};
    main.element = row["main_element"];
    TakeTarget(row, "main_target_", main);

    splash.origin = row["splash_origin"];
    splash.area = row["splash_area"];
    splash.isHeal = row["splash_is_heal"];
    // A minimum of 0 switches off the inner limit in the search, so units at the very centre are
    // hit, too. The radius goes into `max`, where GetSplashRadius reads it.
    splash.range = {0, row["splash_radius"], row["splash_degree"]};
    // The table gives the splash's power as a share of the main part's.
    splash.power = {main.power.casterBase * row["splash_power_caster_base"].As<float>(),
                    main.power.targetBase * row["splash_power_target_base"].As<float>(),
                    main.power.stuckFactor * row["splash_stuck_factor"].As<float>()};
    splash.element = row["splash_element"];
    TakeTarget(row, "splash_target_", splash);
    splash.isSplash = true;

    boost.Reset(row, "contextual_boost");
    critical.Reset(row["critical_chance"], row["critical_factor"], row["critical_bonus"]);
    penetration.Reset(0, row["penetration_factor"], row["penetration_bonus"]);
    // Hits of skills heal the caster by `hit` and again by `skillHit`. The table has no columns for `skillHit`: it gets
    // the values of `hit`.
    const Regeneration::Data hit(row["drain_hit_factor"], row["drain_hit_bonus"]);
    drain.Reset({row["regeneration_live_factor"], row["regeneration_live_bonus"]}, hit,
                {row["drain_kill_factor"], row["drain_kill_bonus"]}, hit);
    stack = {row["stack_limit"], row["stack_factor"].Or(1.0f), row["stack_bonus"]};
    buff = {row["buff_target"], row["buff_splash"], row["buff_self"], row["buff_ally"], row["buff_enemy"]};

    projectile.model = row["projectile_model"];
    projectile.type = row["projectile_type"];
    projectile.isPenetration = row["projectile_is_penetration"];
    projectile.useTickDamage = row["projectile_use_tick_damage"];
    projectile.useMaxRange = row["projectile_use_max_range"];
    projectile.speed = row["projectile_speed"];
    projectile.seed = row["projectile_speed_seed"];
    projectile.deploy = {row["projectile_deploy_type"], row["projectile_deploy_count"], row["projectile_deploy_degree"],
                         row["projectile_deploy_radius"]};
    projectile.passiveList = UnitEffectExtension::ToUnitEffectModelList(row["projectile_passive"]);

    repeatCount = row["repeat_count"];
    // Unlike the targets above, which fall back to Enemy, an impact without a relation in the row
    // gets None.
    impact = {row["impact_relation"].Or(UnitRelationName::None), row["impact_duration"], row["impact_radius"],
              row["impact_force"], row["impact_interval"]};
    fx = row["fx_model"];
    castingFxOnStart = row["casting_fx_on_start"];
    castingFxOnHit = row["casting_fx_on_hit"];
    castableOnHardTarget = row["castable_on_hard_target"];
    summonModel = row["summon_model"];
}

// Takes the model, not the MID, because GetSID joins it with the caster's SID: "Aldra_Skill" and
// "Aldra_1f3c" give "Aldra_Skill_Aldra_1f3c".
AbilitySnapshot::AbilitySnapshot(const AbilityReference& reference, std::string casterSID, AbilityType type)
    : InstanceSnapshot(reference), model(reference.model), casterSID(std::move(casterSID)), type(type)
{}

std::string AbilityImpactData::ToString() const
{
    return FormatText("Relation: {0} Duration: {1} Radius: {2} Force: {3} Interval: {4}", relation, duration, radius,
                      force, interval);
}
