/*
 * Completes the class declarations of the attribute tables and derives a rank's title, description
 * and colour from its row.
 */
#include "units/unit_attributes.h"

#include "common/rank_colors.h"
#include "engine/text_markup.h"

DEFINE_CLASS(UnitAttackTypeTable)
DEFINE_CLASS(UnitCategoryTable)
DEFINE_CLASS(UnitForceTable)
DEFINE_CLASS(UnitFormTable)
DEFINE_CLASS(UnitMoveTypeTable)
DEFINE_CLASS(UnitRaceTable)
DEFINE_CLASS(UnitRankTable)
DEFINE_CLASS(UnitRarityTable)
DEFINE_CLASS(UnitRelationTable)
DEFINE_CLASS(UnitRoleTable)
DEFINE_CLASS(UnitSizeTable)
DEFINE_CLASS(UnitSpeedTable)

void UnitRankReference::SubInitializeData(const InstanceScheme& row)
{
    // This sets `name`, which the colour lookup below reads, so it has to come first.
    UnitAttributeReference::SubInitializeData(row);
    // The model `Boss` gives the key `Enum_Rank_Boss_Title`.
    translation = {FormatText("Enum_Rank_{0}_Title", model), FormatText("Enum_Rank_{0}_Description", model),
                   ToColorCode(ColorExtensionMethods::ToColorData(name).main)};
}
