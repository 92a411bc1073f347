// The stats of one unit, from its definition and level to the final values; see unit_stats.h.
#pragma once

#include "core/leveling_value.h"
#include "units/unit_stats.h"

// The four stats that grow with the unit's grade and level. Every change of one becomes its base value in `managed`.
class UnitLevelingData : public UnitSubClass {
public:
    explicit UnitLevelingData(Unit& unit);

    LevelingFloat power, penetration, health, defence;

    // Takes over the unit's grade and level. The definition's own values are those of grade 0 and level 0.
    void Initialize();
    void SetGrade(int value);
    void SetLevel(int value);
    // Reports all four again, although nothing changed.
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
