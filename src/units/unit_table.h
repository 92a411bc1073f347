// The definitions of all units.
#pragma once

#include "data/tables.h"
#include "units/unit_reference.h"

class UnitTable : public ReferenceDatabase<UnitTable, UnitScheme, UnitReference> {
    CLASS(UnitTable, Database)
    UnitTable();
    ~UnitTable() override;

    int allocationOrder() const override { return 2; }

    // None when there is no such unit; the caller says so with UnitReference::LOG_FORMAT_NOT_FOUND.
    static UnitReference* Find(const std::string& model, int star);
};
