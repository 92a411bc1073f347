// The stats of one unit in all steps of their calculation, from the definition and level to the final values. See
// unit_stats.h.
#pragma once

#include "core/leveling_value.h"
#include "units/unit_stats.h"

// The four stats that grow with the unit's grade and level. When one of them changes, its new value
// becomes the base value of the same stat in `managed`.
class UnitLevelingData : public UnitSubClass {
public:
    explicit UnitLevelingData(Unit& unit);

    LevelingFloat power, penetration, health, defence;

    // Passes the unit's current grade and level to the four stats.
    void Initialize();
    void SetGrade(int value);
    void SetLevel(int value);
    // Raises the change events of all four stats, although nothing has changed.
    void Refresh();
};

class UnitDataControl : public UnitSubClass {
public:
    explicit UnitDataControl(Unit& unit);

    UnitLevelingData leveling;
    UnitPropertyData managed; // modified by items, passive abilities and projectiles of the type `Place`
    UnitPropertyData buffed;  // also modified by buffs; activating the unit removes these modifiers
    UnitBattleData finalized;

    // Sets the base values of all stats from the unit's definition, grade and level.
    void Initialize();
};
