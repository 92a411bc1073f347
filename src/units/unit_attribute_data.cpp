/*
 * Writes a unit's attributes as text and finds the saved record behind each value through that
 * attribute's table.
 */
#include "units/unit_attribute_data.h"

#include "core/format.h"
#include "units/unit_faction.h"

std::string UnitModelAttributeData::ToString() const
{
    return FormatText("faction: {0}, rarity: {1}, rank: {2}, category: {3}, moveType: {4}, speed: {5}, size: {6}, "
                      "form: {7}, attackType: {8}, role: {9}, race: {10}, force: {11}",
                      faction(), rarity(), rank(), category(), moveType(), speed(), size(), form(), attackType(),
                      role(), race(), force());
}

UnitAttributeData::Entity UnitAttributeData::entity() const
{
    // The order has to follow the fields of Entity. Each field has its own pointer type, so a
    // swapped pair would not compile.
    return {UnitFactionTable::Find(faction()),
            UnitRarityTable::Find(rarity()),
            UnitRankTable::Find(rank()),
            UnitCategoryTable::Find(category()),
            UnitMoveTypeTable::Find(moveType()),
            UnitSpeedTable::Find(speed()),
            UnitSizeTable::Find(size()),
            UnitFormTable::Find(form()),
            UnitAttackTypeTable::Find(attackType()),
            UnitRoleTable::Find(role()),
            UnitRaceTable::Find(race()),
            UnitForceTable::Find(force())};
}

std::string UnitAttributeData::ToString() const
{
    // This hides the base method and doesn't override it: through a UnitModelAttributeData
    // reference, the labelled text is returned. The category is not part of this shorter text.
    return FormatText("{0}, {1}, {2}, {3}, {4}, {5}, {6}, {7}, {8}, {9}, {10}", faction(), rarity(), rank(), moveType(),
                      speed(), size(), form(), attackType(), role(), race(), force());
}
