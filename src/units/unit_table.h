// The definitions of all units, and the live ones: the player's roster from the save, and everybody whom
// a battle brings.
//
// The rows that others name as their parent are definitions, too, without model and looks: lists of all
// heroes pass over them.
#pragma once

#include "data/tables.h"
#include "units/new_mark_keeper.h"
#include "units/unit.h"

class UnitTable : public DisposableDatabase<UnitTable, Unit, UnitSnapshot, UnitReference> {
    CLASS(UnitTable, Database)

    // After the tables of what units need, before the decks.
    int allocationOrder() const override { return 2; }
    bool canInherit() const override { return true; }

    // None when there is no such unit; the caller says so with UnitReference::LOG_FORMAT_NOT_FOUND.
    static UnitReference* Find(const std::string& model, int star);
    // The first of this model, whatever its stars.
    static UnitReference* Find(const std::string& model);

    // The lobby's mark for new heroes follows on the next frame.
    void RefreshNewMark();

protected:
    UnitReference* GetReferenceToAllocate(const UnitSnapshot& snapshot) const override;

private:
    NewMarkKeeper newMark{NewMarkKey::UnitUpdated, [this] {
                              return InstanceExists([](const Unit& unit) {
                                  return unit.isNew() && unit.attribute.faction() == UnitFactionName::Player &&
                                         unit.attribute.category() == UnitCategoryName::Combatant;
                              });
                          }};
};
