/*
 * Looks up a relation in one direction: swapping caster and target asks for a different row.
 */
#include "units/faction_relation.h"

DEFINE_CLASS(FactionRelationTable)

UnitRelationName FactionRelationTable::Find(UnitFactionName caster, UnitFactionName target)
{
    const auto* row = i->FindReference(
        [&](const FactionRelationReference& row) { return row.caster == caster && row.target == target; });
    return row ? row->relation : UnitRelationName::None;
}
