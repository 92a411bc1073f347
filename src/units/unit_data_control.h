// The stats of one unit, from its definition and level to the final values; see unit_stats.h.
#pragma once

#include "core/leveling_value.h"
#include "units/unit_stats.h"

// What grows with level and grade.
class UnitLevelingData : public UnitSubClass {
public:
    using UnitSubClass::UnitSubClass;

    LevelingFloat power, penetration, health, defence;

    // Takes the values of the unit's definition, at the unit's grade and level.
    void Initialize();
    void SetGrade(int value);
    void SetLevel(int value);
    // Hands all four on again.
    void Refresh();
};

class UnitDataControl : public UnitSubClass {
public:
    explicit UnitDataControl(Unit& unit);

    UnitLevelingData leveling;
    UnitPropertyData managed; // with what lasts: items, passives, placed areas
    UnitPropertyData buffed;  // with buffs; loses them when the unit is activated
    UnitBattleData finalized;

    // Gives all stats their base values.
    void Initialize();
};
