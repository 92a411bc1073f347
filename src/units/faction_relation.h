// How the sides regard each other. A row says nothing of the opposite direction.
#pragma once

#include "core/unit_enums.h"
#include "data/tables.h"

struct FactionRelationData {
    UnitFactionName caster = UnitFactionName::None, target = UnitFactionName::None;
    UnitRelationName relation = UnitRelationName::Neutral;

    FIELDS(caster, target, relation)
};

class FactionRelationScheme : public InstanceScheme, public FactionRelationData {
protected:
    std::string GetMID() const override { return FormatText("{0}_{1}", caster, target); }
};

class FactionRelationReference : public InstanceReference, public FactionRelationData {
public:
    void SubInitializeData(const FactionRelationData& row) { FactionRelationData::operator=(row); }
};

class FactionRelationTable
    : public ReferenceDatabase<FactionRelationTable, FactionRelationScheme, FactionRelationReference> {
    CLASS(FactionRelationTable, Database)
    // None for sides that no row names.
    static UnitRelationName Find(UnitFactionName caster, UnitFactionName target);
};
