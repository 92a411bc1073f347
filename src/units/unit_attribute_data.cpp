#include "units/unit_attribute_data.h"

#include "core/format.h"
#include "units/unit_attributes.h"

void UnitModelAttributeData::Reset(const UnitModelAttributeData& source)
{
#define UNIT_ATTRIBUTE_COPY(item) UNIT_ATTRIBUTE_COPY_OF item
#define UNIT_ATTRIBUTE_COPY_OF(field, Setter, Values, Place, Entity) Setter(source.field());
    FOR_EACH(UNIT_ATTRIBUTE_COPY, UNIT_ATTRIBUTES)
}

std::string UnitModelAttributeData::ToString() const
{
    return FormatText("faction: {0}, rarity: {1}, rank: {2}, category: {3}, moveType: {4}, speed: {5}, size: {6}, "
                      "form: {7}, attackType: {8}, role: {9}, race: {10}, force: {11}",
                      faction(), rarity(), rank(), category(), moveType(), speed(), size(), form(), attackType(),
                      role(), race(), force());
}

std::string UnitAttributeData::ToString() const
{
    return FormatText("{0}, {1}, {2}, {3}, {4}, {5}, {6}, {7}, {8}, {9}, {10}", faction(), rarity(), rank(), moveType(),
                      speed(), size(), form(), attackType(), role(), race(), force());
}

void UnitAttributeData::OnSet(UnitAttributeIndex index)
{
    switch (index) {
#define UNIT_ATTRIBUTE_LINK(item) UNIT_ATTRIBUTE_LINK_OF item
#define UNIT_ATTRIBUTE_LINK_OF(field, Setter, Values, Place, EntityClass)                                              \
    case UnitAttributeIndex::Place: entity.field = EntityClass##Table::Find(field()); break;
        FOR_EACH(UNIT_ATTRIBUTE_LINK, UNIT_ATTRIBUTES)
    }
}
