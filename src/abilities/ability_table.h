// The definitions of all abilities, and the live ones. These come and go with their units and are never saved.
//
//   AbilityTable::Find("Cleave")                        a definition
//   AbilityTable::i->FindBySID("Cleave_Aldra_1f3c")     what this hero has of it
#pragma once

#include "abilities/ability.h"
#include "data/tables.h"

class AbilityTable : public DisposableDatabase<AbilityTable, Ability, AbilitySnapshot, AbilityReference> {
    CLASS(AbilityTable, Database)
    bool useLoadSnapshotList() const override { return false; }
    bool canInherit() const override { return true; }

    // The definitions of these names, in their order and each once.
    static std::vector<AbilityReference*> ToAbilityModelList(const std::vector<std::string>& MIDs);
};
