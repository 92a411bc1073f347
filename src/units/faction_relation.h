// How the sides regard each other. A row says nothing of the opposite direction.
#pragma once

#include "data/tables.h"
#include "units/unit_enums.h"

class FactionRelationScheme : public InstanceScheme {
public:
    UnitFactionName caster = UnitFactionName::None, target = UnitFactionName::None;
    UnitRelationName relation = UnitRelationName::Neutral;

    FIELDS(caster, target, relation)

protected:
    std::string GetMID() const override { return FormatText("{0}_{1}", caster, target); }
};

class FactionRelationReference : public InstanceReference {
public:
    UnitFactionName caster = UnitFactionName::None, target = UnitFactionName::None;
    UnitRelationName relation = UnitRelationName::Neutral;

    void SubInitializeData(const FactionRelationScheme& scheme)
    {
        caster = scheme.caster;
        target = scheme.target;
        relation = scheme.relation;
    }
};

class FactionRelationTable
    : public ReferenceDatabase<FactionRelationTable, FactionRelationScheme, FactionRelationReference> {
    CLASS(FactionRelationTable, Database)
    // None for sides that no row names.
    static UnitRelationName Find(UnitFactionName caster, UnitFactionName target);
};
