// A row of the ability table as its text has it. An empty cell takes what the row's parent has, so one base
// row tells what all attacks share. Only ability_table.cpp needs this: everybody else reads AbilityReference.
#pragma once

#include "abilities/ability_target_model.h"
#include "core/figure_enums.h"
#include "data/instance_data.h"
#include "data/xml_rows.h"
#include "units/value_boosters.h"

// Who is hit: the fields of AbilityTargetModel, with their defaults, and the columns main_target_… and
// splash_target_… that fill them.
#define ABILITY_TARGET_COLUMNS                                                                                         \
    (relation, relation), (rarity, rarity), (rank, rank), (category, category), (moveType, move_type), (speed, speed), \
        (size, size), (form, form), (attackType, attack_type), (role, role), (race, race), (force, force),             \
        (isSelf, is_self), (isMinion, is_minion), (isInvisible, is_invisible), (isInvulnerable, is_invulnerable),      \
        (priority, priority), (count, count_max)

// Each `item` is a pair in parentheses, such as (moveType, move_type). Placed behind the name of
// the `_OF` macro, it becomes that macro's argument list, which splits the pair into field and
// column.
#define MAIN_TARGET_COLUMN(item) MAIN_TARGET_COLUMN_OF item
#define MAIN_TARGET_COLUMN_OF(field, column) TARGET_COLUMN(field, main_target_##column)
#define MAIN_TARGET_VALUE(item) MAIN_TARGET_VALUE_OF item
// Expands to a statement such as `main.moveType = scheme.__main_target_move_type();`. The code
// that uses it must have variables named `main` and `scheme` in scope.
#define MAIN_TARGET_VALUE_OF(field, column) main.field = scheme.__main_target_##column();

// The same four macros for splash, which differ only in the column prefix and in assigning to
// `splash`. A new pair in ABILITY_TARGET_COLUMNS therefore adds a column and an assignment for
// both targets, and its field must exist in AbilityTargetModel.
#define SPLASH_TARGET_COLUMN(item) SPLASH_TARGET_COLUMN_OF item
#define SPLASH_TARGET_COLUMN_OF(field, column) TARGET_COLUMN(field, splash_target_##column)
#define SPLASH_TARGET_VALUE(item) SPLASH_TARGET_VALUE_OF item
#define SPLASH_TARGET_VALUE_OF(field, column) splash.field = scheme.__splash_target_##column();

// Produces type, column name and default, the same form as the entries written out in
// PROTOTYPE_FIELDS. The type comes from the model's field, so the two can't drift apart. The comma
// at the end belongs to the entry, which is why no comma follows FOR_EACH below.
#define TARGET_COLUMN(field, column) (decltype(AbilityTargetModel::field), column, anyTarget.field),

// Default-constructed, so the initial values in AbilityTargetModel are also the defaults of the
// table's columns. A change there changes what rows without an entry mean. `inline` lets several
// source files include this header and share one object.
inline const AbilityTargetModel anyTarget; // whom an ability hits when its row doesn't say

// Declares each column once, with its type, its name and, where one is needed, a default as the
// third part. Columns for the main target and for splash can differ in this: `main_stuck_factor`
// has the default 1, while `splash_stuck_factor` states none. The column names must match those
// that the VALUE macros above build, or their assignments won't compile.
class AbilityScheme : public InstanceScheme, public IPrototype {
public:
    using TextList = std::vector<std::string>;

    // clang-format off
    PROTOTYPE_FIELDS((model, parent),
        (std::string, icon_atlas), (std::string, icon_sprite), (std::string, key_title), (std::string, key_description),
        (AbilityGizmoName, gizmo), (TextList, passive),
        (float, cooltime), (int, cost_required), (int, cost_consumed), (CostConsumeState, cost_consume_state),
        (std::string, motion_move_state), (float, motion_move_duration), (MotionAbilityType, motion_move_ability),
        (MotionMoveType, motion_move_movement), (float, motion_move_speed), (float, motion_move_rotation_speed),
        (std::string, motion_hit_state), (float, motion_hit_duration), (MotionAbilityType, motion_hit_ability),
        (PivotName, motion_hit_muzzle, PivotName::ORIGIN),
        (MotionMoveType, motion_hit_movement), (float, motion_hit_speed), (float, motion_hit_rotation_speed),
        (std::string, motion_idle_state), (float, motion_idle_duration), (MotionAbilityType, motion_idle_ability),
        (float, main_range_min), (float, main_range_max), (Element, main_element), (bool, main_is_heal),
        (float, main_power_caster_base), (float, main_power_target_base), (float, main_stuck_factor, 1),
        FOR_EACH(MAIN_TARGET_COLUMN, ABILITY_TARGET_COLUMNS)
        (SearchOrigin, splash_origin), (SearchArea, splash_area), (float, splash_radius), (float, splash_degree),
        (Element, splash_element), (bool, splash_is_heal),
        (float, splash_power_caster_base), (float, splash_power_target_base), (float, splash_stuck_factor),
        FOR_EACH(SPLASH_TARGET_COLUMN, ABILITY_TARGET_COLUMNS)
        CONTEXTUAL_BOOST_COLUMNS
        (float, critical_chance), (float, critical_factor), (float, critical_bonus),
        (float, penetration_factor), (float, penetration_bonus),
        (float, regeneration_live_factor), (float, regeneration_live_bonus),
        (float, drain_hit_factor), (float, drain_hit_bonus), (float, drain_kill_factor), (float, drain_kill_bonus),
        (int, stack_limit), (float, stack_factor, 1), (float, stack_bonus),
        (TextList, buff_self), (TextList, buff_ally), (TextList, buff_target), (TextList, buff_splash),
        (TextList, buff_enemy),
        (std::string, projectile_model), (ProjectileMoveType, projectile_type), (bool, projectile_is_penetration),
        (bool, projectile_use_tick_damage), (bool, projectile_use_max_range),
        (float, projectile_speed), (float, projectile_speed_seed),
        (ProjectileDeployType, projectile_deploy_type), (int, projectile_deploy_count),
        (float, projectile_deploy_degree), (float, projectile_deploy_radius), (TextList, projectile_passive),
        (int, repeat_count),
        (UnitRelationName, impact_relation, UnitRelationName::None), (float, impact_duration), (float, impact_radius),
        (float, impact_force), (float, impact_interval),
        (std::string, fx_model), (bool, casting_fx_on_start), (bool, casting_fx_on_hit), (bool, castable_on_hard_target),
        (std::string, summon_model))
    // clang-format on

    std::string_view PrototypeID() const override { return model; }

protected:
    // Returns the same name as PrototypeID, so a row has a single identity both as a table entry
    // and as a parent of other rows.
    std::string GetMID() const override { return model; }
};
