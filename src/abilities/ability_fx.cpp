/*
 * Reads an ability's particles from its table row into the sequences for caster, ground and
 * target.
 */
#include "abilities/ability_fx.h"

DEFINE_CLASS(AbilityFxTable)

void AbilityFxReference::SubInitializeData(const InstanceScheme& row)
{
    const auto onGround = [&](const char* column) { return FXAttachment("None", "None", "None", "None", row[column]); };

    model = row.Own("model");
    data.casting = {row, "fx_casting_start"};
    data.caster = {{row, "fx_caster_start"}, {row, "fx_caster_hit"}, {row, "fx_caster_abshit"}, {row, "fx_caster_end"}};
    // The ground has no `abshit` column. `noParticles` fills the third place so that `end` stays
    // the fourth.
    data.position = {onGround("fx_position_start"), onGround("fx_position_hit"), noParticles,
                     onGround("fx_position_end")};
    data.target = {{row, "fx_target_start"}, {row, "fx_target_hit"}, {row, "fx_target_abshit"}, {row, "fx_target_end"}};
    data.cache = row["fx_cache"];
}
