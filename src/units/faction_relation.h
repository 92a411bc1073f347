// The table of relations between factions. Each row says what the faction `target` is to the faction `caster`.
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
    // Returns `None` if there is no row for these factions.
    static UnitRelationName Find(UnitFactionName caster, UnitFactionName target);
};
