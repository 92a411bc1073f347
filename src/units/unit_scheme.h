// A row of the unit table as its text has it. An empty cell takes what the row's parent has, so a family
// of units shares one base row. Only unit_table.cpp needs this: everybody else reads UnitReference.
#pragma once

#include "core/figure_enums.h"
#include "core/unit_enums.h"
#include "data/instance_data.h"
#include "data/xml_rows.h"
#include "units/value_boosters.h"

// contextual_resistance_fire … contextual_resistance_to_boss; see value_boosters.h.
#define CONTEXTUAL_RESISTANCE_COLUMNS                                                                                  \
    FOR_EACH(RESISTANCE_COLUMN, CONTEXTUAL_ELEMENTS) FOR_EACH(RESISTANCE_TO_COLUMN, CONTEXTUAL_CONDITIONS)
// The comma at the end is part of the entry, as in `(float, contextual_resistance_fire),`. That is
// why CONTEXTUAL_RESISTANCE_COLUMNS stands in the field list of UnitScheme without a comma of its
// own.
#define RESISTANCE_COLUMN(factor) (float, contextual_resistance_##factor),
// The names made here have to be the ones that ContextualValueBooster::Reset() puts together for a
// row: a plain underscore before an element, `_to_` before everything from `weak` on. For
// `burning`, both arrive at contextual_resistance_to_burning.
#define RESISTANCE_TO_COLUMN(factor) (float, contextual_resistance_to_##factor),
// Walks the same two lists as the columns do, so the values come in the order of the columns. The
// place of use must have a `scheme` in scope, because the entries call its methods.
#define CONTEXTUAL_RESISTANCE_VALUES                                                                                   \
    FOR_EACH(RESISTANCE_VALUE, CONTEXTUAL_ELEMENTS) FOR_EACH(RESISTANCE_TO_VALUE, CONTEXTUAL_CONDITIONS)
#define RESISTANCE_VALUE(factor) scheme.__contextual_resistance_##factor(),
#define RESISTANCE_TO_VALUE(factor) scheme.__contextual_resistance_to_##factor(),

// UnitReference::SubInitializeData() looks the cells up by the names of these fields, written as
// text. The compiler can't notice a mismatch, so rename a field, its column and the text there
// together. The same holds for the boosts and resistances, whose names are put together from a
// prefix and the name of the factor. The attack and skill cells name a single ability each, while
// the counter, hook and aura cells are lists.
class UnitScheme : public InstanceScheme, public IPrototype {
public:
    using TextList = std::vector<std::string>;

    // clang-format off
    PROTOTYPE_FIELDS((model, prototype_id, parent),
        (std::string, figure), (float, figure_scale), (int, order), (int, star),
        (bool, is_default), (bool, is_potential),
        (bool, is_initial), (int, initial_level), (std::string, initial_deck_SID), (int, initial_deck_slot_index),
        (UnitFactionName, attribute_faction), (Rarity, attribute_rarity), (UnitRankName, attribute_rank),
        (UnitCategoryName, attribute_category), (UnitForceName, attribute_force), (UnitRaceName, attribute_race),
        (UnitMoveTypeName, attribute_move_type), (UnitSizeName, attribute_size), (UnitFormName, attribute_form),
        (UnitSpeedName, attribute_speed), (UnitAttackTypeName, attribute_attack_type), (UnitRoleName, attribute_role),
        (float, vision), (float, speed_movement), (float, speed_rotation),
        (std::string, motion_idle_state), (float, motion_idle_duration),
        (std::string, motion_move_state), (float, motion_move_duration), (MotionMoveType, motion_move_type),
        (float, motion_move_speed_factor_movement), (float, motion_move_speed_factor_rotation),
        (float, recovery),
        (float, power_base), (float, power_upgrading), (float, power_leveling),
        (float, attack_power_factor), (float, skill_power_factor),
        (float, penetration_base), (float, penetration_upgrading), (float, penetration_leveling),
        (float, health_base), (float, health_upgrading), (float, health_leveling),
        (float, defence_base), (float, defence_upgrading), (float, defence_leveling),
        (float, critical_chance), (float, critical_factor), (float, critical_bonus),
        (float, aggression),
        CONTEXTUAL_BOOST_COLUMNS
        (float, regeneration_live_factor), (float, regeneration_live_bonus),
        (float, regeneration_hit_factor), (float, regeneration_hit_bonus),
        (float, regeneration_kill_factor), (float, regeneration_kill_bonus),
        (float, block_chance), (float, block_factor), (float, block_bonus),
        CONTEXTUAL_RESISTANCE_COLUMNS
        (std::string, ability_attack), (std::string, ability_attack_special),
        (std::string, ability_skill), (std::string, ability_skill_special),
        (TextList, ability_counter_self_damaged), (TextList, ability_counter_self_retired),
        (TextList, ability_hook_ally_damaged), (TextList, ability_hook_ally_retired),
        (TextList, ability_hook_enemy_damaged), (TextList, ability_hook_enemy_retired),
        (TextList, ability_aura_live), (TextList, ability_aura_idle), (TextList, ability_aura_move),
        (int, base_exp))
    // clang-format on

    std::string_view PrototypeID() const override { return prototype_id; }

protected:
    // Of the row's own cells; a missing one leaves its place between the underscores empty.
    std::string GetMID() const override
    {
        // A row with the model Knight and 3 stars gets a name that begins with Knight_3_, followed
        // by its rarity and rank. SubInitializeData() builds the MID of the definition with the
        // same pattern, so change both together. A model may have underscores itself: don't split
        // the name to get its parts back.
        return FormatText("{0}_{1}_{2}_{3}", model, star, attribute_rarity, attribute_rank);
    }
};
