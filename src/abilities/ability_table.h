// The definitions of all abilities, and the live abilities of all units. Live abilities are created and disposed with
// their units, and never saved.
//
//   AbilityTable::Find("Aldra_Skill")                        a definition
//   AbilityTable::i->FindBySID("Aldra_Skill_Aldra_1f3c")     one hero's live ability
#pragma once

#include "abilities/ability.h"
#include "data/tables.h"

class AbilityTable : public DisposableDatabase<AbilityTable, Ability, AbilitySnapshot, AbilityReference> {
    CLASS(AbilityTable, Database)
    bool useLoadSnapshotList() const override { return false; }
    bool canInherit() const override { return true; }

    // Returns the definitions with these MIDs, in the same order and without duplicates. Skips unknown MIDs.
    static std::vector<AbilityReference*> ToAbilityModelList(const std::vector<std::string>& MIDs);
};
