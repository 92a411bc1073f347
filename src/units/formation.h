// An order of battle that the player levels, with an effect for all units, for the front and for the rear. No
// screen shows it yet, and no rule gives its effects.
#pragma once

#include "data/tables.h"
#include "units/formation_snapshot.h"
#include "units/unit_effect.h"

class FormationTable;

class FormationReference : public InstanceReference {
public:
    // Each is none when its column names no effect.
    struct Bonus {
        UnitEffectReference *all = nullptr, *front = nullptr, *rear = nullptr;
    };
    std::string model, icon;
    std::string prefab; // the scene template with its places
    Bonus bonus;

    // The table of effects must stand before that of the formations.
    FIELDS(model, icon, prefab)
    void SubInitializeData(const InstanceScheme& row) override;
};

// Its setters don't save it: whoever changes it calls SetDirty.
class Formation : public ReservedInstance<FormationSnapshot, FormationReference, FormationTable> {
public:
    using Bonus = FormationReference::Bonus;
    using ReservedInstance::ReservedInstance;

    bool onStock() const { return snapshot->onStock; } // the player has it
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
