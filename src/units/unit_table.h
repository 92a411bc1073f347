// All definitions of units, and all units: the player's roster, which is saved, and the other units of the battle.
//
// Some definitions only exist for others to inherit from. Their `model` is empty: leave them out when you list all
// heroes.
#pragma once

#include "data/tables.h"
#include "units/new_mark_keeper.h"
#include "units/unit.h"

class UnitTable : public DisposableDatabase<UnitTable, Unit, UnitSnapshot, UnitReference> {
    CLASS(UnitTable, Database)

    // Loads after the tables that units need, and before the decks.
    int allocationOrder() const override { return 2; }
    bool canInherit() const override { return true; }

    // Returns `nullptr` if there is no such definition. Callers log this with UnitReference::LOG_FORMAT_NOT_FOUND.
    static UnitReference* Find(const std::string& model, int star);
    // Returns the first definition of the model, with any number of stars.
    static UnitReference* Find(const std::string& model);

    // Updates the lobby's badge for new heroes at the end of the frame.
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
