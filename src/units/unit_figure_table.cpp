/*
 * Fills a figure definition from one table row, with its particles grouped by the moment in the
 * unit's life at which they appear.
 */
#include "units/unit_figure_table.h"

DEFINE_CLASS(UnitFigureTable)

void UnitFigureReference::SubInitializeData(const InstanceScheme& row)
{
    prefab = {row["prefab_model"], row["prefab_scale"], row["prefab_radius"]};
    icon = {row["icon_atlas"], row["icon_small"], row["icon_portrait"], row["icon_fullshot"]};
    translation = {row["key_title"], row["key_description"]};
    // The third part of these sequences has no column in the table, so it's set to noParticles.
    fx.enter = {{row, "fx_enter_start"}, {row, "fx_enter_hit"}, noParticles, {row, "fx_enter_end"}};
    fx.spawn = {{row, "fx_spawn_start"}, {row, "fx_spawn_hit"}, noParticles, {row, "fx_spawn_end"}};
    fx.live = {row, "fx_live_hit"};
    fx.idle = {row, "fx_idle_hit"};
    fx.move = {row, "fx_move_hit"};
    fx.retire = {{row, "fx_retire_start"}, {row, "fx_retire_hit"}, noParticles, {row, "fx_retire_end"}};
    fx.expire = {row, "fx_expire"};
}
