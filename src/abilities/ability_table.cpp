#include "abilities/ability_table.h"

#include "abilities/ability_scheme.h"
#include "abilities/ability_snapshot.h"
#include "platform/utf8.h"
#include "units/unit_effect.h"

AbilityTable::AbilityTable() = default;
AbilityTable::~AbilityTable() = default;
DEFINE_CLASS(AbilityTable)

void AbilityReference::SubInitializeData(const AbilityScheme& scheme)
{
    model = scheme.model;
    icon = {scheme.__icon_atlas(), scheme.__icon_sprite()};
    translation = {scheme.__key_title(), scheme.__key_description()};
    gizmo = scheme.__gizmo();
    passive = scheme.__passive();
    cooltime = scheme.__cooltime();
    costRequired = scheme.__cost_required();
    costConsumed = scheme.__cost_consumed();
    costConsumeState = scheme.__cost_consume_state();
    motion.move = {scheme.__motion_move_state(),         scheme.__motion_move_duration(),
                   scheme.__motion_move_ability(),       PivotName::ORIGIN,
                   scheme.__motion_move_movement(),      scheme.__motion_move_speed(),
                   scheme.__motion_move_rotation_speed()};
    motion.hit = {scheme.__motion_hit_state(),         scheme.__motion_hit_duration(), scheme.__motion_hit_ability(),
                  scheme.__motion_hit_muzzle(),        scheme.__motion_hit_movement(), scheme.__motion_hit_speed(),
                  scheme.__motion_hit_rotation_speed()};
    motion.idle = {scheme.__motion_idle_state(), scheme.__motion_idle_duration(), scheme.__motion_idle_ability(),
                   PivotName::ORIGIN};

    main.origin = SearchOrigin::Self;
    main.area = SearchArea::Circular;
    main.isHeal = scheme.__main_is_heal();
    main.range = {scheme.__main_range_min(), scheme.__main_range_max()};
    main.power = {scheme.__main_power_caster_base(), scheme.__main_power_target_base(), scheme.__main_stuck_factor()};
    main.element = scheme.__main_element();
    FOR_EACH(MAIN_TARGET_VALUE, ABILITY_TARGET_COLUMNS)

    splash.origin = scheme.__splash_origin();
    splash.area = scheme.__splash_area();
    splash.isHeal = scheme.__splash_is_heal();
    splash.range = {0, scheme.__splash_radius(), scheme.__splash_degree()};
    // The splash hits with a share of the main hit's power.
    splash.power = {main.power.casterBase * scheme.__splash_power_caster_base(),
                    main.power.targetBase * scheme.__splash_power_target_base(),
                    main.power.stuckFactor * scheme.__splash_stuck_factor()};
    splash.element = scheme.__splash_element();
    FOR_EACH(SPLASH_TARGET_VALUE, ABILITY_TARGET_COLUMNS)
    splash.isSplash = true;

    boost.Reset({CONTEXTUAL_BOOST_VALUES});
    critical.Reset(scheme.__critical_chance(), scheme.__critical_factor(), scheme.__critical_bonus());
    penetration.Reset(0, scheme.__penetration_factor(), scheme.__penetration_bonus());
    // The table has no columns for skill hits: they drain like hits.
    const Regeneration::Data hit(scheme.__drain_hit_factor(), scheme.__drain_hit_bonus());
    drain.Reset({scheme.__regeneration_live_factor(), scheme.__regeneration_live_bonus()}, hit,
                {scheme.__drain_kill_factor(), scheme.__drain_kill_bonus()}, hit);
    stack = {scheme.__stack_limit(), scheme.__stack_factor(), scheme.__stack_bonus()};
    buff = {scheme.__buff_target(), scheme.__buff_splash(), scheme.__buff_self(), scheme.__buff_ally(),
            scheme.__buff_enemy()};

    projectile.model = scheme.__projectile_model();
    projectile.type = scheme.__projectile_type();
    projectile.isPenetration = scheme.__projectile_is_penetration();
    projectile.useTickDamage = scheme.__projectile_use_tick_damage();
    projectile.useMaxRange = scheme.__projectile_use_max_range();
    projectile.speed = scheme.__projectile_speed();
    projectile.seed = scheme.__projectile_speed_seed();
    projectile.deploy = {scheme.__projectile_deploy_type(), scheme.__projectile_deploy_count(),
                         scheme.__projectile_deploy_degree(), scheme.__projectile_deploy_radius()};
    projectile.passiveList = UnitEffectExtension::ToUnitEffectModelList(scheme.__projectile_passive());

    repeatCount = scheme.__repeat_count();
    impact = {scheme.__impact_relation(), scheme.__impact_duration(), scheme.__impact_radius(), scheme.__impact_force(),
              scheme.__impact_interval()};
    fx = scheme.__fx_model();
    castingFxOnStart = scheme.__casting_fx_on_start();
    castingFxOnHit = scheme.__casting_fx_on_hit();
    castableOnHardTarget = scheme.__castable_on_hard_target();
    summonModel = scheme.__summon_model();
}

AbilitySnapshot::AbilitySnapshot(const AbilityReference& reference, std::string casterSID, AbilityType type)
    : InstanceSnapshot(reference), model(reference.model), casterSID(std::move(casterSID)), type(type)
{}

std::string AbilityImpactData::ToString() const
{
    return FormatText("Relation: {0} Duration: {1} Radius: {2} Force: {3} Interval: {4}", relation, duration, radius,
                      force, interval);
}

std::string ElementExtensions::ToTranslationKey(Element element)
{
    return ToUpper(FormatText("#Enum_Element_{0}", element));
}
