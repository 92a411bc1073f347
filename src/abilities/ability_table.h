// The definitions of all abilities.
#pragma once

#include "abilities/ability_reference.h"
#include "data/tables.h"

class AbilityTable : public ReferenceDatabase<AbilityTable, AbilityReference> {
    CLASS(AbilityTable, Database)
};
