#include "units/unit_figure_table.h"

#include "figures/fx_columns.h"

#define FIGURE_MOMENTS                                                                                                 \
    enter_start, enter_hit, enter_end, spawn_start, spawn_hit, spawn_end, live_hit, idle_hit, move_hit, retire_start,  \
        retire_hit, retire_end, expire

class UnitFigureScheme : public ModelScheme {
public:
    std::string prefab_model;
    float prefab_scale = 0, prefab_radius = 0;
    std::string icon_atlas, icon_small, icon_portrait, icon_fullshot, key_title, key_description;
    FOR_EACH(FX_MEMBERS, FIGURE_MOMENTS)

    FIELDS(model, prefab_model, prefab_scale, prefab_radius, icon_atlas, icon_small, icon_portrait, icon_fullshot,
           key_title, key_description FOR_EACH(FX_COLUMNS, FIGURE_MOMENTS))
};

void UnitFigureReference::SubInitializeData(const UnitFigureScheme& scheme)
{
    model = scheme.model;
    prefab = {scheme.prefab_model, scheme.prefab_scale, scheme.prefab_radius};
    icon = {scheme.icon_atlas, scheme.icon_small, scheme.icon_portrait, scheme.icon_fullshot};
    translation = {scheme.key_title, scheme.key_description};
    fx.enter = {FX_ATTACHMENT(enter_start), FX_ATTACHMENT(enter_hit), noParticles, FX_ATTACHMENT(enter_end)};
    fx.spawn = {FX_ATTACHMENT(spawn_start), FX_ATTACHMENT(spawn_hit), noParticles, FX_ATTACHMENT(spawn_end)};
    fx.live = FX_ATTACHMENT(live_hit);
    fx.idle = FX_ATTACHMENT(idle_hit);
    fx.move = FX_ATTACHMENT(move_hit);
    fx.retire = {FX_ATTACHMENT(retire_start), FX_ATTACHMENT(retire_hit), noParticles, FX_ATTACHMENT(retire_end)};
    fx.expire = FX_ATTACHMENT(expire);
}

UnitFigureTable::UnitFigureTable() = default;
UnitFigureTable::~UnitFigureTable() = default;
DEFINE_CLASS(UnitFigureTable)
