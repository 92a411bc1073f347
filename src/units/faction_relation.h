// How the sides regard each other. A row says nothing of the opposite direction.
#pragma once

#include "core/unit_enums.h"
#include "data/tables.h"

class FactionRelationReference : public InstanceReference {
public:
    UnitFactionName caster = UnitFactionName::None, target = UnitFactionName::None;
    UnitRelationName relation = UnitRelationName::Neutral;

    FIELDS(caster, target, relation)
    void SubInitializeData(const InstanceScheme&) override { MID = FormatText("{0}_{1}", caster, target); }
};

class FactionRelationTable : public ReferenceDatabase<FactionRelationTable, FactionRelationReference> {
    CLASS(FactionRelationTable, Database)
    // None for sides that no row names.
    static UnitRelationName Find(UnitFactionName caster, UnitFactionName target);
};
