// Formations: ways to arrange a deck, with effects for all units, for the front row and for the rear row. Nothing uses
// them yet: no rule applies the effects, and no screen shows a formation.
#pragma once

#include "data/tables.h"
#include "units/formation_snapshot.h"
#include "units/unit_effect.h"

class FormationTable;

class FormationReference : public InstanceReference {
public:
    // The effects of a formation; `nullptr` where the table names none.
    struct Bonus {
        UnitEffectReference *all = nullptr, *front = nullptr, *rear = nullptr;
    };
    std::string model, icon;
    std::string prefab; // scene template with the posts
    Bonus bonus;

    // SubInitializeData looks up the effects, so UnitEffectTable has to load before this table.
    FIELDS(model, icon, prefab)
    void SubInitializeData(const InstanceScheme& row) override;
};

// The setters don't save the change: call SetDirty() afterwards.
class Formation : public ReservedInstance<FormationSnapshot, FormationReference, FormationTable> {
public:
    using Bonus = FormationReference::Bonus;
    using ReservedInstance::ReservedInstance;

    bool onStock() const { return snapshot->onStock; } // the player owns the formation
    bool isAvailable() const { return snapshot->onStock; }
    void SetOnStock(bool value) { snapshot->onStock = value; }

    int general() const { return snapshot->level_general; }
    int front() const { return snapshot->level_front; }
    int rear() const { return snapshot->level_rear; }
    int total() const { return general() + front() + rear(); }
    void SetGeneral(int value) { snapshot->level_general = value; }
    void SetFront(int value) { snapshot->level_front = value; }
    void SetRear(int value) { snapshot->level_rear = value; }
};

class FormationTable : public ReservedDatabase<FormationTable, Formation, FormationSnapshot, FormationReference> {
    CLASS(FormationTable, Database)
};
